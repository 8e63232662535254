// The renderer's memory for pages. They lie in the layers of one texture array, so that a batch is
// one call. An array can't grow, so a layer that is needed in the middle of play becomes an annex,
// a texture of its own that costs a few more calls; `tidy` has all moved into a new array. What
// takes long is the fresh memory, and that is asked for on another thread.
#pragma once

#include "backend/SecondContext.h"
#include "engine/Page.h"

namespace ravel {

class Layers {
public:
    using Place = Textures::Place;

    ~Layers();

    // These are what `Textures` promises.
    std::shared_ptr<const Place> reserve(int width, int height);
    void upload(const Place& place, const std::uint8_t* pixels);
    void tidy() { isTidyingDue_ = true; }
    bool prepare();
    std::size_t bytes() const;

    bool hasAnnexes() const { return !store_.annexes.empty(); }
    /// In an annex any number of a layer means its only one.
    unsigned textureOf(int layer) const { return store_.textureOf(layer); }

private:
    struct Store {
        int count() const { return inArray + static_cast<int>(annexes.size()); }
        unsigned textureOf(int layer) const;
        /// Binds the layer's texture, after making it if need be; answers its number in there.
        int bind(int layer);
        void free();

        unsigned array = 0;
        int inArray = 0;
        std::vector<unsigned> annexes;
    };
    struct Slot {
        std::weak_ptr<Place> place;
        bool hasPixels = false;
    };

    struct Order {
        std::future<unsigned> texture;
        int layers = 0;
        bool isArray = false;
    };

    std::vector<Place> places();
    void order(int layers, bool isArray);
    void moveInto(unsigned array, int layers);

    Store store_;
    std::vector<Slot> slots_;
    bool isTidyingDue_ = false;
    SecondContext second_;
    Order order_;
};

}  // namespace ravel
