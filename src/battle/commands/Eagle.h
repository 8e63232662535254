// The eagle that brings coins. There is only one, so nobody can call it while it is in the air. But
// the one that comes with a battle's start is on an errand of its own, and keeps none from calling.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

bool isEagleFlying(const GameEngine& battle);
/// It crosses the field over that point, and calls `drop` with the place beside it at which its
/// load falls. False if it is in the air already.
bool callEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);
/// The same for the one at the start, which comes in any case.
void sendEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);

}  // namespace ravel
