// The player's magic cards in a battle, in the lower right corner. They lie face down until the
// first wave comes. The battle owns them.
#pragma once

#include "battle/hud/MagicIcon.h"

namespace ravel {

class MagicManager {
public:
    explicit MagicManager(GameEngine& battle);

    /// From the corner leftwards, in the order of their slots.
    const std::vector<std::unique_ptr<MagicIcon>>& icons() const { return icons_; }
    /// For what the player is given during the battle. It lies to the left of those that are there,
    /// face up.
    MagicIcon& addIcon(const Card& card);

private:
    GameEngine& battle_;
    std::vector<std::unique_ptr<MagicIcon>> icons_;
};

}  // namespace ravel
