// The corpse of a unit: plays the death sound and animation, then sinks into the ground. Flying
// units and spirits leave none. `deleteIt` removes a corpse at once.
#pragma once

namespace ravel {

class GameUnit;

void createDeadMan(GameUnit& man);

}  // namespace ravel
