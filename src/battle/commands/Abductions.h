// Dangers that come from outside the screen in some levels: a hook and a falling dog.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

/// A hook on a chain drags one unit at `point` off the screen, whatever its side. It comes from
/// below if `rotation` is 0, and from the left if it is 90.
void createHook(GameEngine& battle, Vec2 point, float rotation);

/// A drone drops a dog, which bursts at `point`. `landed` is then called, and must do the damage.
void launchDog(GameEngine& battle, Vec2 point, std::function<void(Vec2)> landed);

}  // namespace ravel
