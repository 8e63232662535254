// The eagle that brings coins. It can only be called when no called eagle is in the air. The eagle
// with the bonus at the start of a battle doesn't count.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

bool isEagleFlying(const GameEngine& battle);
/// The eagle flies over `point` and drops its load there; `drop` gets the place where the load
/// falls. Returns false, and does nothing, if a called eagle is in the air.
bool callEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);
/// Like `callEagle`, but for the bonus at the start of a battle: works at any time.
void sendEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);

}  // namespace ravel
