// One picture of the screen as quads. Every quad carries its own look and the layer of its page,
// and clipping is done here, so the renderer could draw the whole list in one call. It takes a
// few, because the handful of quads that fill the screen are worth a cheaper way of their own.
#pragma once

#include <array>

#include "engine/Color.h"
#include "engine/Pictures.h"
#include "engine/ScreenGeometry.h"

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

    void addSepia(float share);
};

/// A paint as vertices carry it.
struct Ink {
    explicit Ink(const Paint& paint, Color color = WHITE);
    Ink() = default;

    /// Multiplied by its alpha. With an alpha lowered after that it adds light instead of covering.
    std::array<std::uint8_t, 4> color{};
    std::uint8_t layer = 0;
    std::uint8_t saturation = 0;  ///< 64 is 1
    std::uint8_t brightness = 0;  ///< 128 is 0
    std::uint8_t gain = 0;        ///< 32 is 1

    bool isOpaque() const { return color[3] == 255; }
    bool hasEffects() const { return saturation != 64 || brightness != 128; }
};

struct Vertex {
    Vec2 position;
    std::uint16_t u = 0, v = 0;  ///< 32nds of a pixel of the layer
    Ink ink;
};

class DrawList {
public:
    static constexpr std::size_t MOST_BATCHES = 12;

    /// Quads that follow each other and are drawn in one call.
    struct Batch {
        std::size_t quads = 0;
        bool isOpaque = false;    ///< nothing shines through any of them
        bool isFlat = false;      ///< none shows a picture
        bool hasEffects = false;  ///< some are greyed or brightened
    };

    explicit DrawList(Textures& textures);

    /// The part of the screen that is shown.
    Rect visible{0, 0, GW, GH};
    /// Pixels of the display per unit of the screen.
    float pixelScale = 1;
    /// It will not be shown: pages that are missing are sent for, not waited for.
    bool isRehearsal = false;

    /// How long a pixel of the display is in the units of an object.
    float pixelIn(const Paint& paint) const {
        return 1 / std::max(0.01F, paint.transform.meanScale() * pixelScale);
    }
    Textures& textures() const { return textures_; }

    /// Four per quad, round its edge.
    const std::vector<Vertex>& vertices() const { return vertices_; }
    const std::vector<Batch>& batches() const { return batches_; }
    void clear();

    void addPicture(const Picture& picture, const Paint& paint) {
        addPicture(picture, paint.transform, Ink(paint), paint.clip);
    }
    void addPicture(const Picture& picture, const Affine& transform, Ink ink, const Rect* clip);

    /// A corner of a plain quad, on the screen.
    struct Corner {
        Vec2 position;
        Ink ink;
    };
    /// A triangle names one corner twice.
    void addPlain(const std::array<Corner, 4>& corners, const Rect* clip);
    /// Any four vertices; their layer and texture coordinates come from `textured`.
    void addQuad(const std::array<Vertex, 4>& corners, const Rect* clip);
    /// A vertex that shows `pixel` of the page at `place` of the screen.
    Vertex textured(Page& page, Vec2 pixel, Vec2 position, Ink ink);
    Vertex untextured(Vec2 position, Ink ink) { return textured(white_, {2, 2}, position, ink); }

private:
    Textures::Area areaOf(Page& page);
    void addLarge(const std::array<Vertex, 4>& corners, const Rect* clip, Batch kind);
    void add(const std::array<Vertex, 4>& corners, const Rect* clip, Batch kind);
    void addClipped(const std::array<Vertex, 4>& corners, const Rect& clip, Batch kind);

    Textures& textures_;
    std::vector<Vertex> vertices_;
    std::vector<Batch> batches_;
    Page white_{Bitmap::filled(4, 4, 255)};
};

}  // namespace ravel
