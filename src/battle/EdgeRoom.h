// Positions at the left edge of a battle's screen, for signs that wait until the player taps them:
// story pages and new enemies.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class Node;

/// Returns the height nearest to `place` at which a sign of this size covers no wave icon, exit,
/// tower or tower's spot, and nothing that stays on the screen. `sign` must already be registered
/// in `battle.room`.
float freeHeight(const GameEngine& battle, const Node& sign, Vec2 place, Vec2 size);

}  // namespace ravel
