/*
 * Draws rounded rectangles and two-colour boxes as coloured quads. `Shape::draw` computes numbered
 * points around the outline at a given distance outwards, fills the core from them and then lays
 * rings between pairs of distances. `Gradient::draw` needs a single quad, whose corner colours
 * blend from left to right.
 */
#include "engine/Shape.h"

#include "engine/DrawList.h"

namespace ravel {

// The shape is drawn as a plain core with rings around it. Colours blend from the inner to the
// outer edge of a ring. The last ring is one pixel wide and fades out, which makes the edge of the
// shape smooth.
void Shape::draw(DrawList& list, const Paint& paint) const {
    const float pixel = list.pixelIn(paint);
    // Arcs larger than half the shorter side would overlap: a size of 100 x 20 limits the radius
    // to 10.
    const float radius = std::min({cornerRadius, size.x / 2, size.y / 2});
    const int perCorner =
        radius > 0 ? std::clamp(static_cast<int>(std::sqrt(radius / pixel) * 1.5F), 3, 24) : 0;
    const int count = 4 * (perCorner + 1);
    const auto point = [&](int number, float outwards) {
        // With 6 segments per corner, point 10 belongs to corner 1, halfway along its arc, at 135
        // degrees. The remainder makes point `count` equal to point 0, which closes the rings.
        const int corner = number % count / (perCorner + 1);
        const Vec2 side{corner == 0 || corner == 3 ? 1.F : -1.F, corner < 2 ? 1.F : -1.F};
        const float reach = radius + outwards;
        const Vec2 centre{side.x * (size.x / 2 - radius), side.y * (size.y / 2 - radius)};
        // Further inside than the radius no arc is left, so all points of a corner fall together.
        if (perCorner == 0 || reach < 0) return paint.transform * (centre + side * reach);
        const float along =
            static_cast<float>(number % (perCorner + 1)) / static_cast<float>(perCorner);
        return paint.transform *
               (centre + direction(90 * (static_cast<float>(corner) + along)) * reach);
    };
    const auto ring = [&](float inner, Ink inside, float outer, Ink outside) {
        for (int i = 0; i < count; ++i) {
            list.addPlain({{{point(i, inner), inside},
                            {point(i, outer), outside},
                            {point(i + 1, outer), outside},
                            {point(i + 1, inner), inside}}},
                          paint.clip);
        }
    };

    const Ink filling(paint, fill);
    const Ink nothing(paint, CLEAR);
    const float half = strokeWidth / 2;
    const float inner = -half - pixel / 2;
    // The quads share point 0 and advance by two points: 4 points need one quad, 28 need 13.
    for (int i = 1; fill.a > 0 && i + 2 < count; i += 2) {
        list.addPlain({{{point(0, inner), filling},
                        {point(i, inner), filling},
                        {point(i + 1, inner), filling},
                        {point(i + 2, inner), filling}}},
                      paint.clip);
    }
    if (strokeWidth <= 0) return ring(inner, filling, inner + pixel, nothing);
    const Ink line(paint, stroke);
    // With a pixel of 1 and a stroke of 4, the rings meet at -2.5, -1.5, 1.5 and 2.5. For a stroke
    // thinner than a pixel, the maximum keeps the middle ring from turning inside out.
    const float outer = std::max(inner + pixel, half - pixel / 2);
    ring(inner, filling, inner + pixel, line);
    ring(inner + pixel, line, outer, line);
    ring(outer, line, outer + pixel, nothing);
}

void Gradient::draw(DrawList& list, const Paint& paint) const {
    const Rect box = localBounds();
    const auto corner = [&](Vec2 place, Color color) {
        return DrawList::Corner{paint.transform * place, Ink(paint, color)};
    };
    list.addPlain({corner({box.left, box.top}, left), corner({box.right, box.top}, right),
                   corner({box.right, box.bottom}, right), corner({box.left, box.bottom}, left)},
                  paint.clip);
}

}  // namespace ravel
