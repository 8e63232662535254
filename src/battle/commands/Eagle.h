// The eagle that brings coins. After a call, the player can't call it again until an eagle has
// left: this one, or the one that brings the bonus at the start of a battle.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

bool isEagleFlying(const GameEngine& battle);
/// The eagle flies over `point` and drops its load there; `drop` gets the place where the load
/// falls. Returns false, and does nothing, if `isEagleFlying`.
bool callEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);
/// Like `callEagle`, but for the bonus at the start of a battle: works at any time.
void sendEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop);

}  // namespace ravel
