// Dangers of certain levels that come from beyond the screen.
#pragma once

#include <functional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;

/// A chained hook shoots in and drags off whoever stands at that point, of any side. With
/// `rotation` 0 it comes from below, with 90 from the left.
void createHook(GameEngine& battle, Vec2 point, float rotation);

/// A drone drops a dog, which bursts on the point. Whom that hurts is up to `landed`.
void launchDog(GameEngine& battle, Vec2 point, std::function<void(Vec2)> landed);

}  // namespace ravel
