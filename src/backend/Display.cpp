#include "backend/Display.h"

#include <SDL.h>
#include <SDL_image.h>

#include <filesystem>

#include "backend/Renderer.h"

namespace ravel {
namespace {

constexpr int MOUSE = -1;

[[noreturn]] void fail(const std::string& what) {
    throw std::runtime_error(what + ": " + SDL_GetError());
}

Vec2 pointAt(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

}  // namespace

Display::Display(int width, int height, bool isOffscreen) : width_(width), height_(height) {
    if (isOffscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("There is no display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window_ = SDL_CreateWindow("Ravelmoor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                               height, SDL_WINDOW_OPENGL);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) fail("The game needs OpenGL ES 3, which this machine does not offer");
    IMG_Init(IMG_INIT_JPG | IMG_INIT_PNG);  // now, for the loading threads must not race to do it
    renderer_ = std::make_unique<Renderer>();
    list_ = std::make_unique<DrawList>(*renderer_);
}

Display::~Display() {
    list_.reset();
    renderer_.reset();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Textures& Display::textures() const { return *renderer_; }

float Display::pixelScale() const { return static_cast<float>(width_) / geometry().GWS; }

Vec2 Display::toScreen(Vec2 pixel) const {
    return SCREEN_CENTRE + (pixel - pointAt(width_, height_) / 2) / pixelScale();
}

bool Display::pollEvents(Stage& stage) {
    using Phase = Touch::Phase;
    for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
        const auto finger = [&](Phase phase) {
            const Vec2 size = pointAt(width_, height_);
            stage.touch(phase, static_cast<int>(event.tfinger.fingerId),
                        toScreen({event.tfinger.x * size.x, event.tfinger.y * size.y}));
        };
        const auto button = [&](Phase phase) {
            if (event.button.button != SDL_BUTTON_LEFT) return;
            stage.touch(phase, MOUSE, toScreen(pointAt(event.button.x, event.button.y)));
        };
        switch (event.type) {
            case SDL_QUIT: return false;
            case SDL_FINGERDOWN: finger(Phase::Began); break;
            case SDL_FINGERMOTION: finger(Phase::Moved); break;
            case SDL_FINGERUP: finger(Phase::Ended); break;
            case SDL_MOUSEBUTTONDOWN: button(Phase::Began); break;
            case SDL_MOUSEBUTTONUP: button(Phase::Ended); break;
            case SDL_MOUSEMOTION:
                stage.touch(Phase::Moved, MOUSE, toScreen(pointAt(event.motion.x, event.motion.y)));
                break;
            default: break;
        }
    }
    return true;
}

void Display::draw(const Stage& stage) {
    list_->clear();
    list_->pixelScale = pixelScale();
    list_->visible = geometry().visible();
    stage.render(*list_, {});
    renderer_->draw(*list_, width_, height_);
}

void Display::show(const Stage& stage) {
    draw(stage);
    SDL_GL_SwapWindow(window_);
}

void Display::capture(const Stage& stage, const std::string& path) {
    draw(stage);
    Bitmap bitmap = Renderer::read(width_, height_);
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        bitmap.pixels.data(), width_, height_, 32, 4 * width_, SDL_PIXELFORMAT_XBGR8888);
    const bool isSaved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!isSaved) fail(path + " can't be written");
}

}  // namespace ravel
