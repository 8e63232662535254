// Room at the left edge of a battle's screen, where things wait until the player taps them: a page
// that he has found, an enemy whom he has never met.
#pragma once

#include <string_view>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

/// The height nearest to `place` at which something of that size hides no icon that calls a wave,
/// no exit, no tower and no place for one, no portrait, nor the other thing that may wait there.
float freeHeight(const GameEngine& battle, Vec2 place, Vec2 size, std::string_view other);

}  // namespace ravel
