// What a chest holds that is still to be won: the chances of its cards, those that are sure, and
// the best that can come out of it.
#pragma once

#include "model/cards/Prizes.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class ChestInfoMenu final : public Window {
public:
    /// `picture` stands for the chest in place of its image.
    ChestInfoMenu(Game& game, const PrizeChest& chest, const Ref<Node>& picture = {});

private:
    void addWords(Vec2 place, const std::string& words, float size);
    void addChances(Vec2 middle, const Odds& chances);
    void addBestCards(Vec2 middle, const std::vector<std::string>& cards);

    SmallHelpManager tips_;
};

}  // namespace ravel
