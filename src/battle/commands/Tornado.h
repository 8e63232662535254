// A whirlwind of hats, rabbits and leaves that wanders over the field. It hurts the enemies of the
// player's side, and tears those apart whom it can finish.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

/// Answers its middle, which shows nothing and is removed when it has blown over.
Ref<Node> raiseTornado(GameEngine& battle, Vec2 from, Vec2 to, double damage);

}  // namespace ravel
