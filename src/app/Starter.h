// Everything between the logo and the first screen: loads the save, asks for consent if necessary,
// starts the services and checks the network for a second at most. For as long as the game runs, it
// also handles the back key, and tells the player about problems with the save.
#pragma once

#include "model/Game.h"

namespace ravel {

/// Lets developers begin with a certain battle or screen. Such a start isn't counted, and doesn't
/// ask for consent.
struct Shortcut {
    std::string level{};   ///< the first battle
    std::string screen{};  ///< the name of the first screen, if there is no level

    bool isEmpty() const { return level.empty() && screen.empty(); }
};

/// Starts the game. `shortcut` must exist until the first screen opens. If an error occurs, the
/// player is told that files of the game are missing, and the game ends.
Task startSequence(Game& game, const Shortcut& shortcut);

/// Reports to analytics how far new players get before the first screen. Returns false and reports
/// nothing if this isn't the first start.
bool reportFirstStart(Game& game, std::string_view step);

/// From now on, the player gets products whose payment arrives late, and is told about them. Call
/// this only when it is certain which game will be played: if another one replaced it, the products
/// would be lost.
void deliverLatePayments(Game& game);

}  // namespace ravel
