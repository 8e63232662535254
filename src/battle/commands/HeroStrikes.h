// Two strikes that are staged from the air: a swarm of bees and a plane with a bomb. Whom they hurt
// is up to `landed`, which is told the place of each blast.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

struct BeeStrike {
    Vec2 point{};
    int count = 5;
    int time = 90;  ///< ticks, about, until they land
    std::function<void(Vec2)> landed{};
};
/// They hover, and each dives at an enemy near the point. Now and then one is a dud.
void sendBees(GameEngine& battle, const BeeStrike& strike);

struct PlaneStrike {
    Vec2 point{};
    int time = 60;  ///< ticks until the blast, more than 30
    int bomb = 4;   ///< which of four
    std::function<void(Vec2)> landed{};
};
void sendPlane(GameEngine& battle, const PlaneStrike& strike);

}  // namespace ravel
