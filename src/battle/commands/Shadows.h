// The shadow on the ground of what hangs in the air.
#pragma once

#include "engine/Shape.h"

namespace ravel {

class GameEngine;

/// The higher the thing, the smaller its `scale`. Whoever moves the thing moves this along.
Ref<Shape> addShadow(GameEngine& battle, Vec2 ground, float radius, Vec2 scale = {0.3F, 0.2F});

}  // namespace ravel
