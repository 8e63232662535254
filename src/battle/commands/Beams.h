// Effects laid out by geometry: a beam between two points, a ring around one.
#pragma once

#include "engine/Image.h"

namespace ravel {

class GameEngine;
class GameUnit;

struct Beam {
    float length = 200;       ///< of its pictures, which point up from their anchor
    Group* parent = nullptr;  ///< none: among the effects
};
/// Plays the effect once, stretched from one point to the other, behind all else in its layer.
Ref<Sprite> createLineEffect(GameEngine& battle, std::string_view name, Vec2 from, Vec2 to,
                             const Beam& beam = {});

/// Lightning jumps from what one unit holds to the heart of another.
void createLightJump(std::string_view name, const GameUnit& from, GameUnit& to);

/// Light from the sky on somebody who is healed, raised or called.
void createSkyBeam(GameEngine& battle, Vec2 feet, float width = 2);

/// A bolt from the sky that brings somebody, and what it does to the ground and the screen.
void callLightning(GameEngine& battle, Vec2 feet);

struct RingPoint {
    Vec2 place;
    float rotation;  ///< points an effect away from the centre
};
/// A ring that lies on the slanted field: clockwise from its top, or from `turn` degrees before it.
std::vector<RingPoint> createRound(Vec2 centre, float radius, int count, float turn = 0);

}  // namespace ravel
