// The health bar of a giant in the duel, with his face at one end.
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
    /// The face is on the left, or on the right if `facing` is -1. The bar shrinks towards it.
    HealthBar(Game& game, Scope& parent, const Ref<Node>& face, Color color, int facing);

    /// Shows a health from 0 to 1. The lost part turns red and shrinks a moment later.
    void show(double share);

private:
    void setLength(Shape& bar, float share) const;

    const float side_;
    Ref<Shape> trail_, bar_;
    float trailShare_ = 1;
};

}  // namespace ravel::levels
