// Plain rectangles, placed by their centre: with rounded corners (up to a circle), or with a colour
// gradient.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Shape : public Node {
public:
    Shape(Vec2 size, Color fill, float cornerRadius = 0)
        : size(size), fill(fill), cornerRadius(cornerRadius) {}
    /// A circle.
    Shape(float radius, Color fill) : Shape({2 * radius, 2 * radius}, fill, radius) {}

    Vec2 size;
    Color fill;
    float cornerRadius;
    Color stroke = BLACK;
    float strokeWidth = 0;  ///< half of the stroke lies outside the shape

    Rect localBounds() const override { return Rect::around({}, size); }

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

/// A horizontal gradient. Rotate or mirror it for other directions.
class Gradient : public Node {
public:
    Gradient(Vec2 size, Color left, Color right) : size(size), left(left), right(right) {}

    Vec2 size;
    Color left, right;

    Rect localBounds() const override { return Rect::around({}, size); }

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

}  // namespace ravel
