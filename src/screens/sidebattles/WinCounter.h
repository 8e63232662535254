// Shows how many battles in a row the player has won, and the chests that he gets for it. Tapping a
// chest that he hasn't won yet shows what is in it.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "model/cards/Prizes.h"

namespace ravel {

/// The layout of windows with a `WinCounter`: the right column, and the strip of prizes below.
struct WinLayout {
    static constexpr float DESCRIPTION_Y = -222, STREAK_Y = -92, TIME_Y = -20;
    static constexpr float STRIP_Y = 136, STRIP_WIDTH = 820;
};

class WinCounter final : public Group {
public:
    /// The group's origin is the middle of the bar.
    WinCounter(Game& game, int count, int maxCount, const Combo& combo);

private:
    void addMark(int wins, const PrizeChest& chest);

    Game& game_;
    int count_, maxCount_;
    Ref<Sprite> line_;
};

}  // namespace ravel
