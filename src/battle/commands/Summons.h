// Units that others bring onto the field in the midst of a battle.
#pragma once

#include "animation/AnimationsManager.h"
#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct Summoned {
    int type = 0;
    std::optional<int> team{};       ///< none: that of its owner
    std::optional<Vec2> position{};  ///< none: just in front of him
    bool isOnSameRoad = false;       ///< it goes on where he was walking; else it takes the nearest
    std::optional<SkinVariants> skinRandomArray{};  ///< none: drawn by lot
};

/// Makes a unit that walks a road at once. Statistics count it with its owner's part of the wave;
/// he may be dead. A unit that is to stand and wait for orders is made with
/// `GameEngine::createMan`. Null for a type below 1.
GameUnit* summonWalker(const GameUnit& owner, const Summoned& what);

}  // namespace ravel
