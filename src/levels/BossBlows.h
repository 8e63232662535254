// What several giant bosses share: warning rings, exploding fireballs, blows that crush units, and
// the way onto the field.
#pragma once

#include "engine/Geometry.h"
#include "engine/Token.h"

namespace ravel {
class GameEngine;
class GameUnit;
}  // namespace ravel

namespace ravel::levels {

/// Size and opacity of the ring once it has closed, and the ticks that closing takes.
struct DangerRing {
    float scale = 1, alpha = 1;
    int time = 30;
};
/// Marks a place with a ring that closes around it. The ring disappears when the token is dropped.
[[nodiscard]] Token markDanger(GameEngine& battle, Vec2 place, const DangerRing& ring = {});

/// A fireball explodes and damages all units nearby, on both sides.
void burst(GameEngine& battle, Vec2 place, float radius, double damage);

/// Removes the units of both sides at that place, without corpses. Returns true if there were any.
bool crush(GameEngine& battle, Vec2 place);

/// Sends a giant to the middle of the field, from the left (`side` -1) or the right (1), without a
/// road. If it is the last enemy and nobody hurts it for two minutes, it leaves the field and the
/// battle is lost; otherwise the battle would never end.
GameUnit& sendGiant(GameEngine& battle, int type, int side);

}  // namespace ravel::levels
