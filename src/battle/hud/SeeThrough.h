// Some roads lead under the heroes and the cards, and all under the icons of the next wave. What
// stands there lets the enemies below it be seen.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

/// For as long as the scope lasts, the control turns faint over enemies. `box` is what it covers,
/// in its own units.
void letSeeThrough(GameEngine& battle, Scope& scope, const Ref<Node>& control, Rect box);

}  // namespace ravel
