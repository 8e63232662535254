/*
 * Turns pictures and plain shapes into four vertices per quad and groups them into batches. Large
 * quads take a detour that may discard what they hide and may ask for a batch of a special kind.
 * All paths end in `add`, which clips the quad and then joins it to the last batch or opens a new
 * one. Batches only count quads, so they match the vertices by order alone, and both must be
 * changed together.
 */
#include "engine/DrawList.h"

namespace ravel {
namespace {

/// Quads of at least this area get a draw call of their own, so that a faster shader can draw them:
/// opaque ones and those without a picture, as long as there are few batches.
constexpr float LARGE = GW * GH / 8;

// Clamping comes first, so that the conversion can't overflow: 300 becomes 255.5 and then 255.
std::uint8_t toByte(float value) {
    // NOLINTNEXTLINE(bugprone-incorrect-roundings): never negative, and lround is slow
    return static_cast<std::uint8_t>(std::clamp(value, 0.F, 255.F) + 0.5F);
}

// At pixel 2048, the product 65536 would no longer fit into 16 bits, so it is capped at 65535.
std::uint16_t toTexel(float pixel) {
    return static_cast<std::uint16_t>(std::min(pixel * 32, 65535.F));
}

// Finds the vertex at `share` of the way along an edge. Layer and effects aren't mixed but come
// from `from`.
Vertex blend(const Vertex& from, const Vertex& to, float share) {
    const auto mix = [share]<class T>(T a, T b) {
        return static_cast<T>(std::lround(a + static_cast<float>(b - a) * share));
    };
    Vertex vertex{lerp(from.position, to.position, share), mix(from.u, to.u), mix(from.v, to.v),
                  from.ink};
    for (std::size_t i = 0; i < 4; ++i)
        vertex.ink.color[i] = mix(from.ink.color[i], to.ink.color[i]);
    return vertex;
}

/// A convex polygon that is clipped. Each of the four cuts adds at most one corner, and rounding
/// errors may add another.
struct Outline {
    std::array<Vertex, 16> corners;
    std::size_t count = 0;

    /// Cuts off the part of the polygon for which the function `depth` returns a negative value.
    template <class Depth>
    Outline cut(Depth depth) const {
        Outline kept;
        // One edge can add two corners, so the loop goes on only while there is room for both.
        for (std::size_t i = 0; i < count && kept.count + 2 <= corners.size(); ++i) {
            const Vertex& from = corners[i];
            const Vertex& to = corners[(i + 1) % count];
            const float a = depth(from.position);
            const float b = depth(to.position);
            if (a >= 0) kept.corners[kept.count++] = from;
            // The edge crosses the border where the depth is 0: depths of 3 and -1 give a share of
            // 3/4. The signs differ here, so the divisor can't be 0.
            if ((a < 0) != (b < 0)) kept.corners[kept.count++] = blend(from, to, a / (a - b));
        }
        return kept;
    }
};

// The cross product is the area of the parallelogram, negative if the quad is mirrored.
bool isLarge(Vec2 across, Vec2 down) { return std::abs(cross(across, down)) >= LARGE; }

// Recognises only upright rectangles, in either direction of their corners. A slanted quad gives
// false even if it would cover the box, which merely costs some drawing.
bool covers(const std::array<Vertex, 4>& corners, const Rect& box) {
    const Vec2 a = corners[0].position;
    const Vec2 c = corners[2].position;
    const auto isUpright = [&](Vec2 b, Vec2 d) {
        return b == Vec2{c.x, a.y} && d == Vec2{a.x, c.y};
    };
    return (isUpright(corners[1].position, corners[3].position) ||
            isUpright(corners[3].position, corners[1].position)) &&
           Rect::around(a, {}).united(Rect::around(c, {})).contains(box);
}

/// The renderer desaturates pictures; colours of shapes and texts are desaturated here.
Color saturated(Color color, float saturation) {
    // The weights add up to 1, so greys keep their level. Pure red at saturation 0 becomes 0.299
    // in all three parts.
    const float grey = 0.299F * color.r + 0.587F * color.g + 0.114F * color.b;
    const auto mix = [&](float part) { return grey + (part - grey) * saturation; };
    return {mix(color.r), mix(color.g), mix(color.b), color.a};
}

}  // namespace

// Can be added on top of other effects. A share of 0 changes nothing; 1 removes all saturation and
// scales green to 0.86 and blue to 0.64.
void Paint::addSepia(float share) {
    saturation *= 1 - share;
    color = color * Color{1, 1 - 0.14F * share, 1 - 0.36F * share};
    exposure += 0.3F * share;
}

Ink::Ink(const Paint& paint, Color color) {
    // Desaturates before tinting, or the tint would turn grey too.
    if (paint.saturation != 1) color = saturated(color, paint.saturation);
    color = color * paint.color;
    const float alpha = color.a * 255;
    // With `additive` at 1 the alpha byte is 0 while the colour stays, so the quad only adds
    // light. Such ink no longer counts as opaque.
    this->color = {toByte(color.r * alpha), toByte(color.g * alpha), toByte(color.b * alpha),
                   toByte(alpha * (1 - paint.additive))};
    saturation = toByte(paint.saturation * 64);
    // Scaled by alpha like the colour, so that a faint object is brightened faintly.
    brightness = toByte(128 + paint.brightness * color.a * 127);
    // Each unit of exposure doubles the gain: 1 gives 64, and from 3 upwards it stays at 255.
    gain = paint.exposure == 0 ? 32 : toByte(std::exp2(paint.exposure) * 32);
}

DrawList::DrawList(Textures& textures) : textures_(textures) {}

void DrawList::clear() {
    vertices_.clear();
    batches_.clear();
}

// In a rehearsal the area is empty, so the texture coordinates are of no use for drawing.
inline Textures::Area DrawList::areaOf(Page& page) {
    if (!isRehearsal) return page.loadInto(textures_);
    page.prefetch();
    return {};
}

void DrawList::addPicture(const Picture& picture, const Affine& transform, Ink ink,
                          const Rect* clip) {
    const Textures::Area at = areaOf(*picture.page);
    ink.layer = static_cast<std::uint8_t>(at.layer);
    const std::uint16_t left = toTexel(picture.source.left + static_cast<float>(at.x));
    const std::uint16_t right = toTexel(picture.source.right + static_cast<float>(at.x));
    const std::uint16_t top = toTexel(picture.source.top + static_cast<float>(at.y));
    const std::uint16_t bottom = toTexel(picture.source.bottom + static_cast<float>(at.y));

    const Rect& box = picture.shown;
    const Vec2 corner = transform * Vec2{box.left, box.top};
    // The edges are transformed without the translation, which `corner` already contains.
    const Vec2 across = Vec2{transform.a, transform.b} * (box.right - box.left);
    const Vec2 down = Vec2{transform.c, transform.d} * (box.bottom - box.top);
    const std::array<Vertex, 4> corners{{{corner, left, top, ink},
                                         {corner + across, right, top, ink},
                                         {corner + across + down, right, bottom, ink},
                                         {corner + down, left, bottom, ink}}};
    // Both must be opaque: a solid page in faded ink still lets the background through.
    if (picture.page->isOpaque() && ink.isOpaque() && isLarge(across, down)) {
        return addLarge(corners, clip, {.isOpaque = true});
    }
    add(corners, clip, {});
}

Vertex DrawList::textured(Page& page, Vec2 pixel, Vec2 position, Ink ink) {
    const Textures::Area at = areaOf(page);
    ink.layer = static_cast<std::uint8_t>(at.layer);
    return {position, toTexel(pixel.x + static_cast<float>(at.x)),
            toTexel(pixel.y + static_cast<float>(at.y)), ink};
}

void DrawList::addPlain(const std::array<Corner, 4>& corners, const Rect* clip) {
    std::array<Vertex, 4> vertices;
    for (std::size_t i = 0; i < 4; ++i) {
        vertices[i] = untextured(corners[i].position, corners[i].ink);
    }
    // Measures the parallelogram at corner 0, which is only an estimate for other shapes.
    if (!isLarge(corners[1].position - corners[0].position,
                 corners[3].position - corners[0].position)) {
        return add(vertices, clip, {});
    }
    const bool isOpaque = std::ranges::all_of(corners, &Ink::isOpaque, &Corner::ink);
    addLarge(vertices, clip, {.isOpaque = isOpaque, .isFlat = true});
}

void DrawList::addQuad(const std::array<Vertex, 4>& corners, const Rect* clip) {
    add(corners, clip, {});
}

// The box is shrunk by slightly more than half a pixel, which allows for rounding; at a scale of 2
// that is 0.255 units.
void DrawList::addLarge(const std::array<Vertex, 4>& corners, const Rect* clip, Batch kind) {
    // A quad that covers the centre of every pixel hides everything drawn before it, for example a
    // curtain or a blurred field.
    const Rect middlesOfPixels = visible.grown(-0.51F / pixelScale);
    // A clipped quad may leave something visible, so it never clears the list.
    if (kind.isOpaque && !clip && covers(corners, middlesOfPixels)) clear();
    // A special batch may need an ordinary one after it, hence room for two. With 10 batches it is
    // still allowed; with 11 the quad is added as an ordinary one, so the limit holds.
    add(corners, clip, batches_.size() + 2 <= MOST_BATCHES ? kind : Batch{});
}

void DrawList::add(const std::array<Vertex, 4>& corners, const Rect* clip, Batch kind) {
    if (clip) {
        Rect box;
        for (const Vertex& corner : corners) box = box.united(Rect::around(corner.position, {}));
        // Quads outside the clip are dropped, and those wholly inside go on uncut.
        if (box.intersected(*clip).isEmpty()) return;
        if (!clip->contains(box)) return addClipped(corners, *clip, kind);
    }
    // `hasEffects` doesn't split batches; it is gathered from their quads.
    if (batches_.empty() || batches_.back().isOpaque != kind.isOpaque ||
        batches_.back().isFlat != kind.isFlat) {
        batches_.push_back(kind);
    }
    Batch& batch = batches_.back();
    ++batch.quads;
    batch.hasEffects |= corners[0].ink.hasEffects();
    vertices_.insert(vertices_.end(), corners.begin(), corners.end());
}

void DrawList::addClipped(const std::array<Vertex, 4>& corners, const Rect& clip, Batch kind) {
    const Outline whole{{corners[0], corners[1], corners[2], corners[3]}, 4};
    // Each function measures the distance inward from one side of the clip.
    const Outline rest = whole.cut([&](Vec2 p) { return p.x - clip.left; })
                             .cut([&](Vec2 p) { return clip.right - p.x; })
                             .cut([&](Vec2 p) { return p.y - clip.top; })
                             .cut([&](Vec2 p) { return clip.bottom - p.y; });
    const auto& at = rest.corners;
    // Splits the polygon into quads that share corner 0. Five corners give 0-1-2-3 and 0-3-4-4,
    // the last being a triangle; fewer than three give nothing. The null clip keeps `add` from
    // clipping again.
    for (std::size_t i = 1; i + 1 < rest.count; i += 2) {
        add({at[0], at[i], at[i + 1], at[std::min(i + 2, rest.count - 1)]}, nullptr, kind);
    }
}

}  // namespace ravel
