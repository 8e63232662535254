// How a finger steers one of the player's free units, a hero or what he has summoned: to attack the
// enemy under it, or else to go to the nearest free place. Points are in the field's units.
#pragma once

#include "engine/Touch.h"

namespace ravel {

class GameUnit;

/// While the finger is down the marker shows what its release would do; the release gives that
/// order, and a cancelled touch none.
void followOrder(GameUnit& man, const Touch& onField);

}  // namespace ravel
