// Display objects made of points: lines and polygons.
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

/// A filled polygon. It may be concave, but its edges must not cross. The edges are smooth only if
/// the polygon has a stroke.
class Polygon : public Node {
public:
    Polygon(std::vector<Vec2> corners, Color fill);
    /// Shows the part of the picture inside the polygon, at the position where an Image would show
    /// it. For example for comic panels.
    Polygon(std::vector<Vec2> corners, const Picture& picture);

    Color fill;
    Color stroke = BLACK;
    float strokeWidth = 0;  ///< half of the stroke lies outside the polygon

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    std::vector<Vec2> corners_;
    std::vector<Vec2> triangles_;  // three points per triangle
    const Picture* picture_ = nullptr;
};

}  // namespace ravel
