// A counter that always shows the player's current energy.
#pragma once

#include "engine/Scoped.h"
#include "ui/Counter.h"

namespace ravel {

class EnergyCounter final : public Scoped<Counter> {
public:
    explicit EnergyCounter(Game& game);
};

}  // namespace ravel
