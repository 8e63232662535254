// How many gems the player has, up to date. Where gems can be bought it has a plus, and a
// tap opens the shop.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/Counter.h"

namespace ravel {

class GemCounter final : public Scoped<Counter> {
public:
    explicit GemCounter(Game& game, Callback openShop = {});

    /// From now on every gain lights up the number.
    void greetGains(Game& game);
};

}  // namespace ravel
