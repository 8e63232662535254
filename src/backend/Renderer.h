// Draws a DrawList with OpenGL ES 3: one texture array that holds every page, and a call for
// each batch, with the cheapest program that serves it. It needs a current GL context for as long
// as it lives.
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
    std::size_t bytes() const override;

    /// Shows what is visible of the list as large as it fits into so many pixels.
    void draw(const DrawList& list, int width, int height);
    /// What was drawn last.
    static Bitmap read(int width, int height);

private:
    struct Program {
        unsigned id = 0;
        int view = 0;
    };

    static Program link(const char* body);
    std::optional<Place> findRoom(int layer, int width, int height) const;
    void provideLayers();
    void drawBatches(const DrawList& list);
    void provideIndices(std::size_t quads);

    Program flat_, plain_, withEffects_;
    unsigned vertices_ = 0, indices_ = 0, texture_ = 0;
    std::size_t indexedQuads_ = 0;
    int layerCount_ = 0;
    std::vector<Place> taken_;
};

}  // namespace ravel
