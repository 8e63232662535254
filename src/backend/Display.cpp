#include "backend/Display.h"

#include <SDL.h>
#include <SDL_image.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <filesystem>
#include <sstream>

#include "backend/Renderer.h"

#if __has_feature(address_sanitizer)
// The leak checker runs at the end. If the graphics driver were unloaded before, its memory would
// look like a leak of the game.
extern "C" int dlclose(void*) { return 0; }
#endif

namespace ravel {
namespace {

/// Screens that are sold as 21:9 have up to 3840 x 1600 pixels. Battlefields are painted up to this
/// width.
constexpr float WIDEST = 2.4F;

[[noreturn]] void fail(const std::string& what) {
    throw std::runtime_error(what + ": " + SDL_GetError());
}

/// Returns the memory of freed pictures to the system. By itself, the C library would keep it for
/// every thread that has loaded some.
void giveLargeBlocksBack() {
#ifdef M_MMAP_THRESHOLD
    mallopt(M_MMAP_THRESHOLD, 1 << 18);
#endif
}

struct WindowSize {
    int width, height;
    Uint32 flags = 0;
};

/// A window that is too large for the screen opens maximised. The size is for when the player
/// restores it, and then fits.
WindowSize fittedToScreen(int width, int height) {
    // Twice the height of a title bar: the window is centred without the bar, which lies above it.
    constexpr int BORDERS = 16, TITLE_BAR = 64;
    SDL_Rect usable;  // without the desktop's panels
    if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return {width, height};
    const int mostWidth = usable.w - BORDERS;
    const int mostHeight = usable.h - TITLE_BAR;
    const bool isFitting = width <= mostWidth && height <= mostHeight;
    if (isFitting) return {width, height};
    return {.width = std::min(width, mostWidth),
            .height = std::min(height, mostHeight),
            .flags = SDL_WINDOW_MAXIMIZED};
}

Vec2 pointAt(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

std::size_t hashOf(const std::vector<Vertex>& vertices) {
    static_assert(std::has_unique_object_representations_v<Ink> && sizeof(Vertex) == 20);
    const auto* bytes = reinterpret_cast<const char*>(vertices.data());
    return std::hash<std::string_view>()({bytes, vertices.size() * sizeof(Vertex)});
}

/// On Linux, SDL opens links with xdg-open, but reports success even if that is missing.
bool canOpenLinks() {
    if (std::string_view(SDL_GetPlatform()) != "Linux") return true;
    const char* path = SDL_getenv("PATH");
    std::istringstream folders(path ? path : "/bin:/usr/bin");
    std::error_code ignored;
    for (std::string folder; std::getline(folders, folder, ':');) {
        if (std::filesystem::exists(folder + "/xdg-open", ignored)) return true;
    }
    return false;
}

}  // namespace

Display::Display(int width, int height, bool isOffscreen) {
    giveLargeBlocksBack();
    if (isOffscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // A click that brings the window to the front also counts as a touch in the game.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("There is no display");
    // If SDL finds no display, it chooses "offscreen" by itself. Then the player would never see a
    // window.
    if (!isOffscreen && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
        throw std::runtime_error("There is no display; only --offscreen needs none.");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const WindowSize size = isOffscreen ? WindowSize{width, height} : fittedToScreen(width, height);
    window_ = SDL_CreateWindow(
        "Ravelmoor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width, size.height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | size.flags);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) fail("The game needs OpenGL ES 3, which this machine does not offer");
    SDL_SetWindowMinimumSize(window_, std::min(width, 480), std::min(height, 320));
    measure();
    IMG_Init(IMG_INIT_JPG | IMG_INIT_PNG);  // before any loading thread needs it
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

void Display::measure() {
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    windowSize_ = pointAt(std::max(1, width), std::max(1, height));
    SDL_GL_GetDrawableSize(window_, &width, &height);
    width_ = std::max(1, width);
    height_ = std::max(1, height);
    requestRedraw();
}

ScreenGeometry Display::geometry() const {
    const int mostWidth = roundHalfUp(WIDEST * static_cast<float>(height_));
    return ScreenGeometry::of(std::min(width_, mostWidth), height_);
}

float Display::pixelScale() const {
    return std::min(static_cast<float>(width_) / GW, static_cast<float>(height_) / GH);
}

Vec2 Display::toScreen(Vec2 inWindow) const {
    const float density = static_cast<float>(width_) / windowSize_.x;
    return SCREEN_CENTRE + (inWindow - windowSize_ / 2) * (density / pixelScale());
}

void Display::setIcon(const std::string& path) {
    SDL_Surface* icon = IMG_Load(path.c_str());
    if (icon) SDL_SetWindowIcon(window_, icon);
    SDL_FreeSurface(icon);
}

bool Display::isFullScreen() const {
    return (SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN) != 0;
}

bool Display::isMaximised() const {
    if ((SDL_GetWindowFlags(window_) & SDL_WINDOW_MAXIMIZED) != 0) return true;
    // After a maximised window was minimised and restored, SDL no longer reports it as maximised,
    // but it still fills the screen.
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window_, &top, &left, &bottom, &right);
    const Vec2 outer = windowSize_ + pointAt(left + right, top + bottom);
    SDL_Rect usable;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window_), &usable) != 0) return false;
    return outer.x >= static_cast<float>(usable.w) && outer.y >= static_cast<float>(usable.h);
}

void Display::setFullScreen(bool isFull) {
    if (isFull == isFullScreen()) return;
    if (isFull) wasMaximised_ = isMaximised();
    SDL_SetWindowFullscreen(window_, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (!isFull && wasMaximised_) SDL_MaximizeWindow(window_);
}

bool Display::openURL(const std::string& url) {
    return canOpenLinks() && SDL_OpenURL(url.c_str()) == 0;
}

void Display::copyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void Display::keepAwake(bool isAwake) {
    if (isAwake) {
        SDL_DisableScreenSaver();
    } else {
        SDL_EnableScreenSaver();
    }
}

void Display::fillList(const Stage& stage) {
    list_->clear();
    list_->pixelScale = pixelScale();
    list_->visible = geometry().visible();
    stage.render(*list_, {});
}

void Display::draw(const Stage& stage) {
    fillList(stage);
    renderer_->draw(*list_, width_, height_);
}

bool Display::show(const Stage& stage) {
    if ((SDL_GetWindowFlags(window_) & SDL_WINDOW_MINIMIZED) != 0) return false;
    fillList(stage);
    std::optional<std::size_t> hash;
    if (isIdle) hash = hashOf(list_->vertices());
    const bool isShownAlready = hash && hash == shownHash_;
    if (isShownAlready) return false;
    shownHash_ = hash;
    renderer_->draw(*list_, width_, height_);
    SDL_GL_SwapWindow(window_);
    return true;
}

Bitmap Display::capture(const Stage& stage) {
    draw(stage);
    return Renderer::read(width_, height_);
}

}  // namespace ravel
