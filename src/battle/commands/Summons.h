// Units that other units summon during a battle.
#pragma once

#include "animation/AnimationsManager.h"
#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct Summoned {
    int type = 0;
    std::optional<int> team{};       ///< if empty, the side of the owner
    std::optional<Vec2> position{};  ///< if empty, just in front of the owner
    /// The unit walks on the owner's road, from where the owner is. If false, it walks on the
    /// nearest road.
    bool isOnSameRoad = false;
    std::optional<SkinVariants> skinRandomArray{};  ///< if empty, random
};

/// Creates a unit that immediately walks along a road. In statistics, it has the road and number of
/// its owner. The owner may be dead. Returns null if `type` is less than 1. For units that stay and
/// wait for orders, use `GameEngine::createMan`.
GameUnit* summonWalker(const GameUnit& owner, const Summoned& what);

}  // namespace ravel
