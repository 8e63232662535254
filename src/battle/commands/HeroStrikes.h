// Two attacks from the air: a swarm of bees, and a plane with a bomb. They do no damage themselves:
// `landed` is called with the place of each explosion.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

struct BeeStrike {
    Vec2 point{};
    int count = 5;
    int time = 90;  ///< approximate number of ticks until the bees land
    std::function<void(Vec2)> landed{};
};
/// The bees hover, then each dives at an enemy near `point`. A few never explode.
void sendBees(GameEngine& battle, const BeeStrike& strike);

struct PlaneStrike {
    Vec2 point{};
    int time = 60;  ///< ticks until the explosion; more than 30
    int bomb = 4;   ///< number of the bomb's picture, from 1 to 4
    std::function<void(Vec2)> landed{};
};
void sendPlane(GameEngine& battle, const PlaneStrike& strike);

}  // namespace ravel
