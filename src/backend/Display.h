// The game's window, or its stand-in off screen: shows a stage as large as it fits, with black bars
// where the window is narrower than 4:3 or wider than 12:5. It must outlive the games that it
// shows, whose pages lie in its textures. `Input` tells it of a new size and of the focus.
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
    /// Throws a sentence for the player if there can't be one.
    Display(int width, int height, bool isOffscreen);
    ~Display() override;

    Textures& textures() const;
    ScreenGeometry geometry() const;
    /// In the units of the mouse; on a dense display it has more pixels than that.
    Vec2 windowSize() const { return windowSize_; }
    Vec2 toScreen(Vec2 inWindow) const;
    /// Asks the window for its size.
    void measure();

    void setIcon(const std::string& path);
    bool isFullScreen() const override;
    void setFullScreen(bool isFull) override;
    void keepAwake(bool isAwake) override;
    bool openURL(const std::string& url) override;
    void copyText(const std::string& text) override;

    /// Nobody plays: what the window shows already is not drawn again.
    bool isIdle = false;
    /// The window has lost what it showed.
    void requestRedraw() { shownHash_.reset(); }
    /// Answers whether there was anything to draw.
    bool show(const Stage& stage);
    /// Draws the stage, and answers what is to be seen then.
    Bitmap capture(const Stage& stage);

private:
    bool isMaximised() const;
    void fillList(const Stage& stage);
    void draw(const Stage& stage);
    float pixelScale() const;

    int width_ = 1;  // pixels
    int height_ = 1;
    Vec2 windowSize_;
    SDL_Window* window_ = nullptr;
    bool wasMaximised_ = false;  // before it filled the screen
    void* context_ = nullptr;
    std::unique_ptr<Renderer> renderer_;
    std::unique_ptr<DrawList> list_;
    std::optional<std::size_t> shownHash_;  // the hash of an idle window's picture
};

}  // namespace ravel
