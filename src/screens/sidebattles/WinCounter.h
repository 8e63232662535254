// How many battles in a row the player has won, and the chests that wait along the way. A tap on
// one tells what is in it.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "model/cards/Prizes.h"

namespace ravel {

class WinCounter final : public Group {
public:
    /// Its origin is the middle of the bar.
    WinCounter(Game& game, int count, int maxCount, const Combo& combo);

private:
    void addMark(int wins, const PrizeChest& chest);

    Game& game_;
    int count_, maxCount_;
    Ref<Sprite> line_;
};

}  // namespace ravel
