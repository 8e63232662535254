// Draws a DrawList with OpenGL ES 3, and uses the cheapest shader for each batch. A GL context must
// be current while this object exists.
#pragma once

#include "backend/Layers.h"
#include "engine/DrawList.h"

namespace ravel {

class Renderer final : public Textures {
public:
    Renderer();
    ~Renderer() override;

    std::shared_ptr<const Area> reserve(int width, int height) override {
        return layers_.reserve(width, height);
    }
    void upload(const Area& place, const std::uint8_t* pixels) override {
        layers_.upload(place, pixels);
    }
    void tidy() override { layers_.tidy(); }
    bool prepare() override { return layers_.prepare(); }
    std::size_t bytes() const override { return layers_.bytes(); }
    Bitmap decode(const std::string& path) const override;
    Bitmap photograph(const DrawList& list, int width, int height) override;

    /// Draws the visible part of the list, scaled by `list.pixelScale`, in the middle of `width` by
    /// `height` pixels.
    void draw(const DrawList& list, int width, int height);
    /// The number of draw calls in the last `draw` or `photograph`.
    int callCount() const { return callCount_; }
    /// Returns the picture that was drawn last.
    static Bitmap read(int width, int height);

private:
    struct Program {
        unsigned id = 0;
        int view = 0;
    };

    static Program link(const char* body);
    void drawQuads(const DrawList& list, std::size_t first, std::size_t end);
    const Program& programFor(const DrawList::Batch& batch) const;
    void drawBatches(const DrawList& list);
    void provideIndices(std::size_t quads);

    Program flat_, plain_, withEffects_;
    unsigned vertices_ = 0, indices_ = 0;
    std::size_t indexedQuads_ = 0;
    int callCount_ = 0;
    void* lastFrameFence_ = nullptr;  // a GLsync
    Layers layers_;
};

}  // namespace ravel
