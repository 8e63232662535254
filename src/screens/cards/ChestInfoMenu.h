// Shows what the player can win from a chest: the chance of each rarity, the guaranteed cards and
// the best possible cards.
#pragma once

#include "model/cards/Prizes.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class ChestInfoMenu final : public Window {
public:
    /// If given, `picture` is shown instead of the chest's own image.
    ChestInfoMenu(Game& game, const PrizeChest& chest, const Ref<Node>& picture = {});

private:
    void addWords(Vec2 place, const std::string& words, float size);
    void addChances(Vec2 middle, const Odds& chances);
    void addBestCards(Vec2 middle, const std::vector<std::string>& cards);

    SmallHelpManager tips_;
};

}  // namespace ravel
