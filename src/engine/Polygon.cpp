/*
 * Draws lines and filled polygons as four-cornered pieces added to a `DrawList`. A polygon is cut
 * into triangles once, when it is constructed, and `draw` then just transforms these and adds the
 * outline. `Line` and the outline share `drawLine`, which softens the edges itself by fading them
 * out.
 */
#include "engine/Polygon.h"

#include <utility>

#include "engine/DrawList.h"

namespace ravel {
namespace {

Rect boxAround(std::span<const Vec2> points) {
    Rect box;
    for (const Vec2 point : points) box = box.united(Rect::around(point, {}));
    return box;
}

/// Cuts off one corner after the other, always one whose triangle holds no other corner.
std::vector<Vec2> trianglesOf(std::vector<Vec2> corners) {
    // The sum is twice the signed area. Reversing a negative outline lets the tests below rely on
    // one direction of turning.
    float turn = 0;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        turn += cross(corners[i], corners[(i + 1) % corners.size()]);
    }
    if (turn < 0) std::ranges::reverse(corners);

    std::vector<Vec2> triangles;
    for (std::size_t i = 0; corners.size() >= 3 && i < corners.size();) {
        const Vec2 a = corners[(i + corners.size() - 1) % corners.size()];
        const Vec2 b = corners[i];
        const Vec2 c = corners[(i + 1) % corners.size()];
        const auto isInside = [&](Vec2 p) {
            return p != a && p != b && p != c && cross(b - a, p - a) >= 0 &&
                   cross(c - b, p - b) >= 0 && cross(a - c, p - c) >= 0;
        };
        const float bend = cross(b - a, c - b);
        // A corner that bends inwards can't be cut off. One on a straight line always can, as its
        // triangle has no area.
        if (bend < 0 || (bend > 0 && std::ranges::any_of(corners, isInside))) {
            ++i;
            continue;
        }
        triangles.insert(triangles.end(), {a, b, c});
        // Starts again at the first corner, since a cut can free corners that were rejected
        // before. The loop also ends if a full pass finds none to cut.
        corners.erase(corners.begin() + static_cast<std::ptrdiff_t>(std::exchange(i, 0)));
    }
    return triangles;
}

// The leg turned by 90 degrees with length 1: (3, 4) becomes (-0.8, 0.6). A leg without length
// stays zero instead of being divided by 0.
Vec2 sideOf(Vec2 leg) { return leg == Vec2{} ? leg : Vec2{-leg.y, leg.x} / leg.length(); }

/// From a point of a line of width 2 to its edge. Sharp corners are blunted.
Vec2 mitreAt(std::span<const Vec2> points, std::size_t i, bool isClosed) {
    const std::size_t last = points.size() - 1;
    // At the ends of an open line the point is subtracted from itself, so this side is zero and
    // the other one alone counts.
    const Vec2 in = sideOf(points[i] - points[i > 0 ? i - 1 : isClosed ? last : i]);
    const Vec2 out = sideOf(points[i < last ? i + 1 : isClosed ? 0 : i] - points[i]);
    if (in == Vec2{} || out == Vec2{}) return in + out;
    // On a straight line the sum has length 2, so the result has length 2 * 2 / 4 = 1; at a right
    // angle it is about 1.41. The lower limit of 0.5 stops it from growing without bound at sharp
    // corners.
    return (in + out) * (2 / std::max(0.5F, dist2(in + out, {})));
}

// Three bands side by side; the outer ones are a pixel wide and fade to nothing.
void drawLine(DrawList& list, const Paint& paint, std::span<const Vec2> points, Color color,
              float width, bool isClosed) {
    if (points.size() < 2 || width <= 0) return;
    const float pixel = list.pixelIn(paint);
    // A line thinner than a pixel keeps a pixel's width but becomes fainter: a quarter of a pixel
    // gives a quarter of the alpha.
    const Ink full(paint, color.withAlpha(color.a * std::min(1.F, width / pixel)));
    const Ink nothing(paint, CLEAR);
    const float core = std::max(0.F, (width - pixel) / 2);
    // For width 3 and pixel 1 these are -2, -1, 1 and 2. The fading bands count half, which gives
    // 2 + 2 * 0.5 = 3.
    const std::array offsets{-core - pixel, -core, core, core + pixel};
    const auto corner = [&](std::size_t i, std::size_t edge) {
        // Lets the last side of a closed line end at the first point.
        i %= points.size();
        const Vec2 place = points[i] + mitreAt(points, i, isClosed) * offsets[edge];
        return DrawList::Corner{paint.transform * place, edge % 3 == 0 ? nothing : full};
    };
    for (std::size_t i = 0; i < points.size() - (isClosed ? 0 : 1); ++i) {
        for (std::size_t edge = 0; edge < 3; ++edge) {
            list.addPlain({corner(i, edge), corner(i + 1, edge), corner(i + 1, edge + 1),
                           corner(i, edge + 1)},
                          paint.clip);
        }
    }
}

}  // namespace

Rect Line::localBounds() const {
    return points.empty() ? Rect{} : boxAround(points).grown(width / 2);
}

void Line::draw(DrawList& list, const Paint& paint) const {
    drawLine(list, paint, points, color, width, false);
}

Polygon::Polygon(std::vector<Vec2> corners, Color fill)
    : fill(fill), corners_(std::move(corners)), triangles_(trianglesOf(corners_)) {}

Polygon::Polygon(std::vector<Vec2> corners, const Picture& picture)
    : Polygon(std::move(corners), WHITE) {
    // Only the address is kept, so the picture must outlive the polygon.
    picture_ = &picture;
}

Rect Polygon::localBounds() const { return boxAround(corners_); }

void Polygon::draw(DrawList& list, const Paint& paint) const {
    const Ink ink(paint, fill);
    const auto vertex = [&](std::size_t i) {
        const Vec2 place = paint.transform * triangles_[i];
        // The pixel is looked up with the untransformed corner, because `shown` is in the
        // polygon's own units.
        return picture_
                   ? list.textured(*picture_->page, picture_->pixelAt(triangles_[i]), place, ink)
                   : list.untextured(place, ink);
    };
    for (std::size_t i = 0; i < triangles_.size(); i += 3) {
        // Repeating the third corner turns the quad into a triangle.
        list.addQuad({vertex(i), vertex(i + 1), vertex(i + 2), vertex(i + 2)}, paint.clip);
    }
    drawLine(list, paint, corners_, stroke, strokeWidth, true);
}

}  // namespace ravel
