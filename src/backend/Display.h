// The game's window, or its substitute without a screen. It shows a stage as large as possible,
// with black bars if the window is narrower than 4:3 or wider than 12:5. It must exist longer than
// the games that it shows, since it holds their textures.
#pragma once

#include "engine/Device.h"
#include "engine/ScreenGeometry.h"
#include "engine/Stage.h"

struct SDL_Window;

namespace ravel {

struct Bitmap;
class Renderer;
class Textures;

class Display final : public Device {
public:
    /// Throws an error with a text for the player if no window can be opened.
    Display(int width, int height, bool isOffscreen);
    ~Display() override;

    Textures& textures() const;
    ScreenGeometry geometry() const;
    /// Size of the window in the units of mouse positions. A high-resolution display has more
    /// pixels than such units.
    Vec2 windowSize() const { return windowSize_; }
    Vec2 toScreen(Vec2 inWindow) const;
    /// Updates the size after a change of the window.
    void measure();

    void setIcon(const std::string& path);
    bool isFullScreen() const override;
    void setFullScreen(bool isFull) override;
    void keepAwake(bool isAwake) override;
    bool openURL(const std::string& url) override;
    void copyText(const std::string& text) override;

    /// If true, nobody is playing, and a picture that the window shows already isn't drawn again.
    bool isIdle = false;
    /// Call this when the window has lost its contents.
    void requestRedraw() { shownHash_.reset(); }
    /// Draws the stage into the window. Returns false if the window is minimised or there was
    /// nothing new to draw.
    bool show(const Stage& stage);
    /// Draws the stage and returns the picture.
    Bitmap capture(const Stage& stage);

private:
    bool isMaximised() const;
    void fillList(const Stage& stage);
    void draw(const Stage& stage);
    float pixelScale() const;

    int width_ = 1;  // in pixels
    int height_ = 1;
    Vec2 windowSize_;
    SDL_Window* window_ = nullptr;
    bool wasMaximised_ = false;  // before it became a full-screen window
    void* context_ = nullptr;
    std::unique_ptr<Renderer> renderer_;
    std::unique_ptr<DrawList> list_;
    std::optional<std::size_t> shownHash_;  // the hash of the picture that an idle window shows
};

}  // namespace ravel
