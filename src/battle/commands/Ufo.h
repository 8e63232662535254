// A flying saucer comes for a sheep, and strikes the enemies around with lightning as long as its
// beam lasts.
#pragma once

#include <optional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

struct UfoStrikes {
    double damage = 50;
    int count = 10;             ///< at most
    std::optional<int> stun{};  ///< ticks
};
void callUfo(GameEngine& battle, Vec2 point, const UfoStrikes& strikes = {});

}  // namespace ravel
