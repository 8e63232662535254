// One picture of the screen as quads. Every quad carries its own look and the layer of its page,
// and clipping is done here, so the renderer draws the whole list in one call.
#pragma once

#include <array>

#include "engine/Color.h"
#include "engine/Pictures.h"

namespace ravel {

/// What an object inherits from the groups around it.
struct Paint {
    Affine transform;  ///< to the screen
    Color color;
    float saturation = 1;
    float brightness = 0;
    float exposure = 0;
    float additive = 0;
    const Rect* clip = nullptr;  ///< on the screen
};

/// A paint as vertices carry it.
struct Ink {
    explicit Ink(const Paint& paint, Color color = WHITE);
    Ink() = default;

    /// Multiplied by alpha; an alpha lower than that adds light.
    std::array<std::uint8_t, 4> color{};
    std::uint8_t layer = 0;
    std::uint8_t saturation = 0;  ///< 64 is 1
    std::uint8_t brightness = 0;  ///< 128 is 0
    std::uint8_t gain = 0;        ///< 32 is 1
};

struct Vertex {
    Vec2 place;
    std::uint16_t u = 0, v = 0;  ///< 32nds of a pixel of the layer
    Ink ink;
};

class DrawList {
public:
    explicit DrawList(Textures& textures);

    /// Pixels of the display a screen unit.
    float pixelScale = 1;

    /// Four a quad, round its edge.
    const std::vector<Vertex>& vertices() const { return vertices_; }
    void clear() { vertices_.clear(); }

    void picture(const Picture& picture, const Paint& paint) {
        this->picture(picture, paint.transform, Ink(paint), paint.clip);
    }
    void picture(const Picture& picture, const Affine& transform, Ink ink, const Rect* clip);

    /// A corner of a plain quad, on the screen.
    struct Corner {
        Vec2 place;
        Ink ink;
    };
    /// A triangle names one corner twice.
    void plain(const std::array<Corner, 4>& corners, const Rect* clip);
    /// Any four vertices; their layer and texture coordinates come from `textured`.
    void quad(const std::array<Vertex, 4>& corners, const Rect* clip);
    /// A vertex that shows `pixel` of the page at `place` of the screen.
    Vertex textured(Page& page, Vec2 pixel, Vec2 place, Ink ink);

private:
    void clipped(const std::array<Vertex, 4>& corners, const Rect& clip);

    Textures& textures_;
    std::vector<Vertex> vertices_;
    Page white_{4, 4};
};

}  // namespace ravel
