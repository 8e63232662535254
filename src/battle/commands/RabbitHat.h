// A hat that flies along a road and lays eggs, from which rabbits hatch. They run towards the
// enemies and blow up among them.
#pragma once

#include <optional>

#include "battle/Way.h"

namespace ravel {

class GameEngine;

struct RabbitHat {
    Vec2 from{};  ///< where the hat shows up
    Vec2 aim{};   ///< it works on the road from here on
    int count = 10;
    double damage = 10;
    std::optional<Path> way{};  ///< none: the nearest
};
void sendRabbitHat(GameEngine& battle, const RabbitHat& hat);

}  // namespace ravel
