// Orders that the player gives by dragging or tapping, to a hero or a summoned unit: attack the
// enemy under the finger, or go to the nearest free place. Points are in the field's coordinates.
#pragma once

#include "engine/Touch.h"

namespace ravel {

class GameUnit;

/// While the finger is down, shows a marker for the order. Gives the order when the finger is
/// lifted, but not if the touch is cancelled.
void followOrder(GameUnit& man, const Touch& onField);

}  // namespace ravel
