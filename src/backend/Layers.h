// The renderer's memory for pages. They lie in the layers of one texture array, so that a batch is
// one call. It is made once, with room for any battle: a larger one would need its memory beside
// that of the old one, and fresh memory is slow, so another thread asks for it. What finds no room
// goes to an annex, a texture of its own that costs a few more calls, until `tidy`.
#pragma once

#include "backend/SecondContext.h"
#include "engine/Page.h"

namespace ravel {

class Layers {
public:
    using Area = Textures::Place;

    /// Of the shared texture, 16 MB each. That is enough for any battle, as the test BattleMemory
    /// makes sure.
    static constexpr int ARRAY_LAYERS = 13;

    ~Layers();

    // These are what `Textures` promises.
    std::shared_ptr<const Area> reserve(int width, int height);
    void upload(const Area& area, const std::uint8_t* pixels);
    void tidy() { isTidyingDue_ = true; }
    bool prepare();
    std::size_t bytes() const;

    bool hasAnnexes() const { return !annexes_.empty(); }
    /// The GL texture that holds the layer. An annex has one layer, and GL takes whatever number a
    /// vertex gives for that one.
    unsigned textureOf(int layer) const;

private:
    struct Slot {
        std::weak_ptr<Area> area;
        bool hasPixels = false;
    };

    std::vector<Area> areas();
    Area findRoom(int width, int height);
    /// Binds the layer's texture, after making it if need be; answers its number in there.
    int bind(int layer);
    void requestTexture(int layers);
    void takeRequested();
    void emptyAnnexes();
    /// While a Framebuffer is bound.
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
