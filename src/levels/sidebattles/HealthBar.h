// How much is left of a giant in the duel: a broad bar in a frame, with his face at one end.
#pragma once

#include "engine/Image.h"
#include "engine/Scoped.h"
#include "engine/Shape.h"

namespace ravel {
class Game;
}

namespace ravel::levels {

class HealthBar : public Scoped<> {
public:
    /// The face is at the left, or at the right if `facing` is -1; the bar empties towards it.
    HealthBar(Game& game, Scope& parent, const Ref<Node>& face, Color color, int facing);

    /// From 0 to 1. What has just gone is red and shrinks a moment later.
    void show(double share);

private:
    void setLength(Shape& bar, float share) const;

    const float side_;
    Ref<Shape> trail_, bar_;
    float trailShare_ = 1;
};

}  // namespace ravel::levels
