// The way from the logo to the first screen: loads the save, asks for consent when that is due,
// starts the services and waits, a second at most, to hear whether there is a network. What it sets
// up lasts as long as the game: the back key, and telling the player of trouble with the save.
#pragma once

#include "model/Game.h"

namespace ravel {

/// For developers. Such a start is not counted, and asks for no consent.
struct Shortcut {
    std::string level{};   ///< straight into this battle
    std::string screen{};  ///< or else to the screen of this name

    bool isEmpty() const { return level.empty() && screen.empty(); }
};

/// `shortcut` must last as long as the game's frames do. If it fails, the player is told that the
/// game is not whole, and it ends.
Task startSequence(Game& game, const Shortcut& shortcut);

/// Tells analytics how far a new player gets before the first picture. False, and nothing is told,
/// if this is not the first start.
bool reportFirstStart(Game& game, std::string_view step);

/// Once it is certain which game is played: from now on the player gets what the store finds to be
/// paid for, and hears of it. If another game took the place of this one, that would be lost.
void deliverLatePayments(Game& game);

}  // namespace ravel
