// The gem wheel. It turns until the player stops it, and pays the gems in the segment under the
// pointer. Rotations are those of the wheel's picture, clockwise and in degrees.
#pragma once

namespace ravel {

class Game;
struct Costs;

int gemsUnderPointer(const Costs& costs, float rotation);

struct WheelStop {
    float rotation = 0;  ///< where the wheel stops, at least one turn later
    int gems = 0;
};
/// Stops a wheel that has reached this rotation, and grants and saves the gems. Until the condition
/// `fairWheel` holds, the player nearly always wins a good prize; later the result depends on the
/// moment.
WheelStop stopGemWheel(Game& game, float rotation);

}  // namespace ravel
