// The game's window, or its stand-in off screen: shows a stage and feeds it the mouse and the
// fingers. It must outlive the games that it shows, whose pages lie in its textures.
#pragma once

#include "engine/ScreenGeometry.h"
#include "engine/Stage.h"

struct SDL_Window;

namespace ravel {

class Renderer;
class Textures;

class Display {
public:
    /// Throws a sentence for the player if there can't be one.
    Display(int width, int height, bool isOffscreen);
    ~Display();

    Textures& textures() const;
    ScreenGeometry geometry() const { return ScreenGeometry::of(width_, height_); }

    /// Answers false when the player has closed the window.
    bool pollEvents(Stage& stage);
    void show(const Stage& stage);
    /// Draws the stage into a PNG file. Throws if it can't be written.
    void capture(const Stage& stage, const std::string& path);

private:
    void draw(const Stage& stage);
    float pixelScale() const;
    Vec2 toScreen(Vec2 pixel) const;

    int width_;
    int height_;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Renderer> renderer_;
    std::unique_ptr<DrawList> list_;
};

}  // namespace ravel
