// The renderer's texture memory, where the pages of pictures are stored. They lie in one texture
// array, so that one call can draw many pictures. Pages for which the array has no room go to
// annexes, which are separate textures and cost additional calls until `tidy` is called.
#pragma once

#include "backend/SecondContext.h"
#include "engine/Page.h"

namespace ravel {

/// The texture array is created once, with room for any battle. Enlarging it would need memory for
/// the old and the new one at the same time. Another thread creates it, since the system is slow to
/// provide the memory.
class Layers {
public:
    using Area = Textures::Area;

    /// The layers of the texture array, with 16 MB each. The test BattleMemory checks that they are
    /// enough for the battles of the first chapter.
    static constexpr int ARRAY_LAYERS = 13;

    ~Layers();

    // The class `Textures` describes these functions.
    std::shared_ptr<const Area> reserve(int width, int height);
    void upload(const Area& area, const std::uint8_t* pixels);
    void tidy() { isTidyingDue_ = true; }
    bool prepare();
    std::size_t bytes() const;

    bool hasAnnexes() const { return !annexes_.empty(); }
    /// Returns the GL texture that contains the layer. An annex has only one layer, which GL uses
    /// for any layer number of a vertex.
    unsigned textureOf(int layer) const;

private:
    struct Slot {
        std::weak_ptr<Area> area;
        bool hasPixels = false;
    };

    std::vector<Area> areas();
    Area findRoom(int width, int height);
    /// Binds the texture that contains the layer, and creates it if necessary. Returns the layer's
    /// number in that texture.
    int bind(int layer);
    void requestTexture(int layers);
    void takeRequested();
    void emptyAnnexes();
    /// Copies a page to its new area. A Framebuffer must be bound.
    void copyFromAnnex(const Area& from, const Area& to);

    unsigned array_ = 0;
    std::vector<unsigned> annexes_;
    std::vector<Slot> slots_;
    bool isArrayDue_ = true;
    bool isTidyingDue_ = false;
    SecondContext second_;
    std::future<unsigned> requested_;
    int requestedLayers_ = 0;
};

}  // namespace ravel
