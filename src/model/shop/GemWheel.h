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
/// Stops a wheel that has turned to `rotation`, grants the gems and saves the game. The player
/// nearly always wins a good prize until the condition `fairWheel` is met. Later the prize depends
/// on the moment at which he stops the wheel.
WheelStop stopGemWheel(Game& game, float rotation);

}  // namespace ravel
