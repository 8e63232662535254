#pragma once

#include "animation/EffectsEngine.h"

namespace ravel {

/// Lets a rocket burst somewhere in the upper half of the screen. `sky` has the screen's units.
void burstRocket(EffectsEngine& effects, Random& random, Group& sky);

}  // namespace ravel
