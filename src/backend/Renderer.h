// Draws a DrawList with OpenGL ES 3: one texture array that holds every page, one program, one
// call. It needs a current GL context for as long as it lives.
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

    /// Shows `visible` of the screen as large as it fits into so many pixels.
    void draw(const DrawList& list, const Rect& visible, int width, int height);
    /// What was drawn last.
    static Bitmap read(int width, int height);

private:
    std::optional<Place> findRoom(int width, int height) const;
    void addLayers();
    void provideIndices(std::size_t quads);

    unsigned program_ = 0, vertices_ = 0, indices_ = 0, texture_ = 0;
    std::size_t indexedQuads_ = 0;
    int layerCount_ = 0;
    std::vector<Place> taken_;
};

}  // namespace ravel
