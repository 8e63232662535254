// Counts up the heroes' new stars after a victory, one hero after another, in the middle of the
// screen. A tap finishes the current hero at once. The last hero's plate then moves to `place` and
// stays there. The heroes already own these stars.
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
