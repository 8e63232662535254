// Room at the left edge of a battle's screen, where things wait until the player taps them: a page
// that he has found, an enemy whom he has never met.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class Node;

/// The height nearest to `place` at which something of that size hides no icon that calls a wave,
/// no exit, no tower and no place for one, nothing that stays on the screen. The sign has taken
/// room there itself.
float freeHeight(const GameEngine& battle, const Node& sign, Vec2 place, Vec2 size);

}  // namespace ravel
