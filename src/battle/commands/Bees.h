// A swarm that dives at the enemies of the player around a place.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

struct BeeSwarm {
    Vec2 point{};
    int count = 5;
    int time = 90;  ///< about how many ticks until they come down
};
/// Most of them burst, each on its own, and call `landed` with the place; a few only fizzle out.
void sendBees(GameEngine& battle, const BeeSwarm& swarm, std::function<void(Vec2)> landed);

}  // namespace ravel
