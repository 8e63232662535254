// What the giants of several battles have in common: a ring warns of where they will hit, and
// whoever stands there then is gone, on either side.
#pragma once

#include "engine/Geometry.h"
#include "engine/Token.h"

namespace ravel {
class GameEngine;
class GameUnit;
}  // namespace ravel

namespace ravel::levels {

/// How the ring looks once it has closed, and how many ticks that takes.
struct DangerRing {
    float scale = 1, alpha = 1;
    int time = 30;
};
/// Closes on that place and stays until the token is dropped.
[[nodiscard]] Token markDanger(GameEngine& battle, Vec2 place, const DangerRing& ring = {});

/// A ball of fire bursts: everybody near is hurt.
void burst(GameEngine& battle, Vec2 place, float radius, double damage);

/// Whoever stands under a giant's foot or arm is gone without a corpse, on either side. Answers
/// whether there was anybody.
bool crush(GameEngine& battle, Vec2 place);

/// One who comes in from the left (-1) or right and takes his stand in the middle, on no road. If
/// he is the last and nobody hurts him for two minutes, he walks out, and the battle is lost: else
/// it would go on for ever.
GameUnit& sendGiant(GameEngine& battle, int type, int side);

}  // namespace ravel::levels
