// Some roads lead under the heroes and the cards. What stands there lets the enemies below it be
// seen.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

/// Whether one of them is under that part of the field.
bool isOverEnemy(const GameEngine& battle, const Rect& place);

/// From now on the control turns faint over enemies. `box` is what it covers, in its own units.
void letSeeThrough(GameEngine& battle, const Ref<Node>& control, Rect box);

}  // namespace ravel
