// A hat that flies along a road and lays eggs. Rabbits hatch from them, run towards the enemies and
// explode beside them.
#pragma once

#include <optional>

#include "battle/Way.h"

namespace ravel {

class GameEngine;

struct RabbitHat {
    Vec2 from{};  ///< where the hat appears
    Vec2 aim{};   ///< the hat lays its eggs from this point of the road on
    int count = 10;
    double damage = 10;
    std::optional<Path> way{};  ///< if empty, the road nearest to `aim`
};
void sendRabbitHat(GameEngine& battle, const RabbitHat& hat);

}  // namespace ravel
