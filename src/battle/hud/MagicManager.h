// The player's magic cards in the lower right corner of a battle. Unless the level disables them,
// they are face down until the first wave starts. Owned by the battle.
#pragma once

#include "battle/hud/MagicIcon.h"

namespace ravel {

class MagicManager {
public:
    explicit MagicManager(GameEngine& battle);

    /// The cards in the order of their slots. The first one is in the corner, the others are left
    /// of it.
    const std::vector<std::unique_ptr<MagicIcon>>& icons() const { return icons_; }
    /// Adds a card that the player gets during the battle. The card is placed left of the others,
    /// face up.
    MagicIcon& addIcon(const Card& card);

private:
    GameEngine& battle_;
    std::vector<std::unique_ptr<MagicIcon>> icons_;
};

}  // namespace ravel
