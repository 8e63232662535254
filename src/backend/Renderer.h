// Draws a DrawList with OpenGL ES 3, each batch with the cheapest program that serves it. It needs
// a current GL context for as long as it lives.
//
// Pages lie in the layers of one texture array, so that a batch is one call. An array can only be
// made anew, which takes long; so a layer that is needed in the middle of play becomes an annex, a
// texture of its own that costs a few more calls, until the next change of screens.
#pragma once

#include "engine/DrawList.h"

namespace ravel {

class Renderer final : public Textures {
public:
    Renderer();
    ~Renderer() override;

    Place reserve(int width, int height) override;
    void release(const Place& place) override;
    void upload(const Place& place, const std::uint8_t* pixels) override;
    Bitmap decode(const std::string& path) const override;
    Bitmap photograph(const DrawList& list, int width, int height) override;
    void allowTidying() override { mayTidy_ = true; }
    std::size_t bytes() const override;

    /// Shows what is visible of the list as large as it fits into so many pixels.
    void draw(const DrawList& list, int width, int height);
    /// The draw calls that this took.
    int callCount() const { return callCount_; }
    /// What was drawn last.
    static Bitmap read(int width, int height);

private:
    struct Program {
        unsigned id = 0;
        int view = 0;
    };

    static Program link(const char* body);
    std::optional<Place> findRoom(int layer, int width, int height) const;
    void tidyIfAllowed();
    unsigned textureOf(int layer) const;
    void drawQuads(const DrawList& list, std::size_t first, std::size_t end);
    void drawBatches(const DrawList& list);
    void provideIndices(std::size_t quads);

    Program flat_, plain_, withEffects_;
    unsigned vertices_ = 0, indices_ = 0, texture_ = 0;
    std::size_t indexedQuads_ = 0;
    int layerCount_ = 0;             // of the array
    std::vector<unsigned> annexes_;  // the layers after those
    bool mayTidy_ = true;
    int callCount_ = 0;
    std::vector<Place> taken_;
};

}  // namespace ravel
