// A counter that always shows the player's current gems. If it can open the shop, it has a plus
// sign and reacts to taps.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/Counter.h"

namespace ravel {

class GemCounter final : public Scoped<Counter> {
public:
    explicit GemCounter(Game& game, Callback openShop = {});

    /// From now on, the number flashes whenever gems are added.
    void flashOnGain(Game& game);
};

}  // namespace ravel
