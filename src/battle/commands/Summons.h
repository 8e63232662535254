// Units that skills call in the midst of a battle.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class GameUnit;

struct Summoned {
    int type = 0;
    int team = 0;
    Vec2 position{};
    /// Whose wave it counts to.
    const GameUnit* owner = nullptr;
};

/// Sets out at once for the end of the nearest road, like an enemy of a wave. One that is to stand
/// and wait for orders is made with `createMan`.
GameUnit* summonWalker(GameEngine& battle, const Summoned& what);

}  // namespace ravel
