// The quads of one frame, in drawing order. Each vertex carries its own colour, effects and texture
// layer, and clipping is done here, so the renderer can draw the list in a few calls. Only large
// quads get calls of their own, because a faster shader can draw them.
#pragma once

#include <array>

#include "engine/Color.h"
#include "engine/Pictures.h"
#include "engine/ScreenGeometry.h"

namespace ravel {

/// The transformation, colour and effects of an object, combined with those of its groups.
struct Paint {
    Affine transform;  ///< from the object to the screen
    Color color;
    float saturation = 1;
    float brightness = 0;
    float exposure = 0;
    float additive = 0;
    const Rect* clip = nullptr;  ///< in screen units; null if nothing is clipped

    void addSepia(float share);
};

/// The colour and effects of a Paint, in the compact form that vertices need.
struct Ink {
    explicit Ink(const Paint& paint, Color color = WHITE);
    Ink() = default;

    /// The colour, multiplied by its alpha. If the alpha byte is then lowered, the quad adds light
    /// instead of covering what is behind it.
    std::array<std::uint8_t, 4> color{};
    std::uint8_t layer = 0;
    std::uint8_t saturation = 0;  ///< 64 means 1
    std::uint8_t brightness = 0;  ///< 128 means 0
    std::uint8_t gain = 0;        ///< 32 means 1

    bool isOpaque() const { return color[3] == 255; }
    bool hasEffects() const { return saturation != 64 || brightness != 128; }
};

struct Vertex {
    Vec2 position;
    std::uint16_t u = 0, v = 0;  ///< in 32nds of a pixel of the texture layer
    Ink ink;
};

class DrawList {
public:
    static constexpr std::size_t MOST_BATCHES = 12;

    /// Consecutive quads that are drawn in one call.
    struct Batch {
        std::size_t quads = 0;
        bool isOpaque = false;    ///< all quads cover what is behind them completely
        bool isFlat = false;      ///< no quad shows a picture
        bool hasEffects = false;  ///< some quads are desaturated or brightened
    };

    explicit DrawList(Textures& textures);

    /// The visible part of the screen, in units.
    Rect visible{0, 0, GW, GH};
    /// Display pixels per screen unit.
    float pixelScale = 1;
    /// True if the list is only built to find out which pages will be needed. Missing pages are
    /// then loaded in the background.
    bool isRehearsal = false;

    /// Size of a display pixel in the object's own units.
    float pixelIn(const Paint& paint) const {
        return 1 / std::max(0.01F, paint.transform.meanScale() * pixelScale);
    }
    Textures& textures() const { return textures_; }

    /// Four vertices per quad, in order around its edge.
    const std::vector<Vertex>& vertices() const { return vertices_; }
    const std::vector<Batch>& batches() const { return batches_; }
    void clear();

    void addPicture(const Picture& picture, const Paint& paint) {
        addPicture(picture, paint.transform, Ink(paint), paint.clip);
    }
    void addPicture(const Picture& picture, const Affine& transform, Ink ink, const Rect* clip);

    /// A corner of a quad without a picture, in screen units.
    struct Corner {
        Vec2 position;
        Ink ink;
    };
    /// Adds a quad without a picture. For a triangle, pass one corner twice.
    void addPlain(const std::array<Corner, 4>& corners, const Rect* clip);
    /// Adds a quad of any shape. Create its vertices with `textured` or `untextured`.
    void addQuad(const std::array<Vertex, 4>& corners, const Rect* clip);
    /// A vertex that shows `pixel` of the page at `position` on the screen.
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
