// The eagle that brings coins. There is only one, so it can't be called while it is in the air.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

bool isEagleFlying(const GameEngine& battle);
/// It crosses the field over that point, and calls `drop` with the place beside it at which its
/// load falls. False if it is in the air already.
bool callEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);

}  // namespace ravel
