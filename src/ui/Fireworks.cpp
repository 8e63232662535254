/*
 * Starts one firework effect in `sky`, with its place and both `Placing` values drawn at random
 * for each call.
 */
#include "ui/Fireworks.h"

#include "engine/Random.h"

namespace ravel {

void burstRocket(EffectsEngine& effects, Random& random, Group& sky) {
    const Vec2 place{random.offset(151, 874), random.offset(51, 350)};
    const Placing how{1 + static_cast<float>(random.real()), random.offset(1, 360)};
    effects.createEffect(sky, "effects/FireWork1", place, how);
}

}  // namespace ravel
