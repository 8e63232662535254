// The gem wheel: it turns until the player stops it, and pays what comes to rest under the pointer.
// Rotations are those of the wheel's picture, in degrees and clockwise.
#pragma once

namespace ravel {

class Game;
struct Costs;

int gemsUnderPointer(const Costs& costs, float rotation);

struct WheelStop {
    float rotation = 0;  ///< where it comes to rest, at least a turn further on
    int gems = 0;
};
/// For a wheel that is stopped at that rotation. What it wins is granted and saved by then. Until
/// `fairWheel` holds, luck is on the player's side; later it all depends on the moment.
WheelStop stopGemWheel(Game& game, float rotation);

}  // namespace ravel
