// Effects that are stretched between two points or arranged in a ring.
#pragma once

#include "engine/Image.h"

namespace ravel {

class GameEngine;
class GameUnit;

struct Beam {
    float length = 200;       ///< of the effect's pictures, which point up from their anchor
    Group* parent = nullptr;  ///< if null, the layer for effects
};
/// Plays the effect once, stretched from `from` to `to`, behind everything else in its layer.
Ref<Sprite> createLineEffect(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                             const Beam& beam = {});

/// Lightning jumps from the weapon of `from` to the heart of `to`.
void createLightJump(std::string_view name, const GameUnit& from, GameUnit& to);

/// Shows light from the sky on a unit that is healed, revived or summoned.
void createSkyBeam(GameEngine& battle, Vec2 feet, float width = 2);

/// Shows lightning that brings a unit, with a flash on the ground and a shaking screen.
void callLightning(GameEngine& battle, Vec2 feet);

struct RingPoint {
    Vec2 place;
    float rotation;  ///< turns an effect so that it points away from the centre
};
/// Returns `count` points of a ring that lies flat on the field, clockwise. The first is at the
/// top, or `turn` degrees before it.
std::vector<RingPoint> createRound(Vec2 centre, float radius, int count, float turn = 0);

}  // namespace ravel
