// Display objects made of points: a line through them, and the area within them.
#pragma once

#include "engine/Node.h"
#include "engine/Pictures.h"

namespace ravel {

class Line : public Node {
public:
    Line(std::vector<Vec2> points, Color color, float width = 1)
        : points(std::move(points)), color(color), width(width) {}

    std::vector<Vec2> points;
    Color color;
    float width;

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

/// It may have dents, but its edges must not cross. Only a stroke makes them smooth.
class Polygon : public Node {
public:
    Polygon(std::vector<Vec2> corners, Color fill);
    /// That part of the picture, where an Image at the same place would show it: a comic's panel.
    Polygon(std::vector<Vec2> corners, const Picture& picture);

    Color fill;
    Color stroke = BLACK;
    float strokeWidth = 0;  ///< half of it lies outside

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    std::vector<Vec2> corners_;
    std::vector<Vec2> triangles_;  // three points each
    const Picture* picture_ = nullptr;
};

}  // namespace ravel
