#pragma once

#include "animation/EffectsEngine.h"

namespace ravel {

/// Adds an exploding rocket at a random position in the upper half of the screen. `sky` must use
/// screen coordinates.
void burstRocket(EffectsEngine& effects, Random& random, Group& sky);

}  // namespace ravel
