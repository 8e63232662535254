// A flying saucer that abducts a sheep. Meanwhile it strikes the enemies nearby with lightning.
#pragma once

#include <optional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

struct UfoStrikes {
    double damage = 50;
    int count = 10;             ///< maximum number of strikes
    std::optional<int> stun{};  ///< ticks
};
void callUfo(GameEngine& battle, Vec2 point, const UfoStrikes& strikes = {});

}  // namespace ravel
