#include "engine/DrawList.h"

namespace ravel {
namespace {

std::uint8_t toByte(float value) {
    return static_cast<std::uint8_t>(std::clamp(value, 0.F, 255.F) + 0.5F);
}

std::uint16_t toTexel(float pixel) {
    return static_cast<std::uint16_t>(std::min(pixel * 32, 65535.F));
}

Vertex between(const Vertex& from, const Vertex& to, float share) {
    const auto mix = [share]<class T>(T a, T b) {
        return static_cast<T>(std::lround(a + static_cast<float>(b - a) * share));
    };
    Vertex vertex{lerp(from.place, to.place, share), mix(from.u, to.u), mix(from.v, to.v),
                  from.ink};
    for (std::size_t i = 0; i < 4; ++i)
        vertex.ink.color[i] = mix(from.ink.color[i], to.ink.color[i]);
    return vertex;
}

/// A convex polygon; each of the four cuts adds a corner at most, rounding perhaps another.
struct Polygon {
    std::array<Vertex, 16> corners;
    std::size_t count = 0;

    /// Keeps the side on which `depth` is not negative.
    template <class Depth>
    Polygon cut(Depth depth) const {
        Polygon kept;
        for (std::size_t i = 0; i < count && kept.count + 2 <= corners.size(); ++i) {
            const Vertex& from = corners[i];
            const Vertex& to = corners[(i + 1) % count];
            const float a = depth(from.place);
            const float b = depth(to.place);
            if (a >= 0) kept.corners[kept.count++] = from;
            if ((a < 0) != (b < 0)) kept.corners[kept.count++] = between(from, to, a / (a - b));
        }
        return kept;
    }
};

}  // namespace

Ink::Ink(const Paint& paint, Color color) {
    color = color * paint.color;
    const float alpha = color.a * 255;
    this->color = {toByte(color.r * alpha), toByte(color.g * alpha), toByte(color.b * alpha),
                   toByte(alpha * (1 - paint.additive))};
    saturation = toByte(paint.saturation * 64);
    brightness = toByte(128 + paint.brightness * color.a * 127);
    gain = paint.exposure == 0 ? 32 : toByte(std::exp2(paint.exposure) * 32);
}

DrawList::DrawList(Textures& textures) : textures_(textures) {
    white_.write(0, 0, {4, 4, std::vector<std::uint8_t>(64, 255)});
}

void DrawList::picture(const Picture& picture, const Affine& transform, Ink ink, const Rect* clip) {
    const Textures::Place& at = picture.page->place(textures_);
    ink.layer = static_cast<std::uint8_t>(at.layer);
    const std::uint16_t left = toTexel(picture.source.left + static_cast<float>(at.x));
    const std::uint16_t right = toTexel(picture.source.right + static_cast<float>(at.x));
    const std::uint16_t top = toTexel(picture.source.top + static_cast<float>(at.y));
    const std::uint16_t bottom = toTexel(picture.source.bottom + static_cast<float>(at.y));

    const Rect& box = picture.shown;
    const Vec2 corner = transform * Vec2{box.left, box.top};
    const Vec2 across = Vec2{transform.a, transform.b} * (box.right - box.left);
    const Vec2 down = Vec2{transform.c, transform.d} * (box.bottom - box.top);
    quad({{{corner, left, top, ink},
           {corner + across, right, top, ink},
           {corner + across + down, right, bottom, ink},
           {corner + down, left, bottom, ink}}},
         clip);
}

Vertex DrawList::textured(Page& page, Vec2 pixel, Vec2 place, Ink ink) {
    const Textures::Place& at = page.place(textures_);
    ink.layer = static_cast<std::uint8_t>(at.layer);
    return {place, toTexel(pixel.x + static_cast<float>(at.x)),
            toTexel(pixel.y + static_cast<float>(at.y)), ink};
}

void DrawList::plain(const std::array<Corner, 4>& corners, const Rect* clip) {
    std::array<Vertex, 4> vertices;
    for (std::size_t i = 0; i < 4; ++i) {
        vertices[i] = textured(white_, {2, 2}, corners[i].place, corners[i].ink);
    }
    quad(vertices, clip);
}

void DrawList::quad(const std::array<Vertex, 4>& corners, const Rect* clip) {
    if (clip && !std::all_of(corners.begin(), corners.end(),
                             [&](const Vertex& corner) { return clip->contains(corner.place); })) {
        return clipped(corners, *clip);
    }
    vertices_.insert(vertices_.end(), corners.begin(), corners.end());
}

void DrawList::clipped(const std::array<Vertex, 4>& corners, const Rect& clip) {
    const Polygon whole{{corners[0], corners[1], corners[2], corners[3]}, 4};
    const Polygon rest = whole.cut([&](Vec2 p) { return p.x - clip.left; })
                             .cut([&](Vec2 p) { return clip.right - p.x; })
                             .cut([&](Vec2 p) { return p.y - clip.top; })
                             .cut([&](Vec2 p) { return clip.bottom - p.y; });
    const auto& at = rest.corners;
    for (std::size_t i = 1; i + 1 < rest.count; i += 2) {
        quad({at[0], at[i], at[i + 1], at[std::min(i + 2, rest.count - 1)]}, nullptr);
    }
}

}  // namespace ravel
