// After a victory: the new stars of each hero are counted up, one hero after another, in the middle
// of the screen. A tap finishes the one that is shown. The last plate then settles at `place`,
// small, and stays. The stars are the heroes' already; this only tells.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "model/cards/Reward.h"

namespace ravel {

class HeroXpCounter final : public Scoped<> {
public:
    HeroXpCounter(Game& game, std::vector<HeroGain> heroes, Vec2 place);

    Signal<> ended;

private:
    class Plate;

    Task play(std::vector<HeroGain> heroes, Vec2 place);

    Game& game_;
    Signal<> tapped_;
};

}  // namespace ravel
