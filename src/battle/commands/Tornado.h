// A whirlwind of hats, rabbits and leaves that moves across the field and damages the player's
// enemies. Most enemies that it kills are torn apart.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

/// Returns the centre of the tornado: an invisible object that is removed when the tornado ends.
Ref<Node> raiseTornado(GameEngine& battle, Vec2 from, Vec2 to, double damage);

}  // namespace ravel
