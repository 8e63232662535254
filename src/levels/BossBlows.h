// What the giants of several battles have in common: a ring warns of where they will hit, and
// whoever stands there then is gone, on either side.
#pragma once

#include "engine/Image.h"
#include "engine/Token.h"

namespace ravel {
class GameEngine;
class GameUnit;
}  // namespace ravel

namespace ravel::levels {

/// Closes on that place and stays until the token is dropped.
[[nodiscard]] Token markDanger(GameEngine& battle, Vec2 place, float scale = 1);

/// A ball of fire bursts: everybody near is hurt.
void burst(GameEngine& battle, Vec2 place, float radius, double damage);

/// Whoever stands under a giant's foot or arm is gone without a corpse, on either side. Answers
/// whether there was anybody.
bool crush(GameEngine& battle, Vec2 place);

/// A broad bar in front of everything tells how much is left of him, until he has gone.
void showHealth(GameUnit& boss);

/// One who comes in from the left (-1) or right and takes his stand in the middle, on no road. Once
/// he is the last, it is over within a minute: he tires while somebody hurts him, and if nobody
/// does, he walks out, and the battle is lost.
GameUnit& sendGiant(GameEngine& battle, int type, int side);

}  // namespace ravel::levels
