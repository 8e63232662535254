// All pictures of the game by name. The descriptions of pictures are loaded once and then stay in
// memory, so references to them are always valid; only pixels are unloaded. A missing picture is
// logged once and replaced by a placeholder.
#pragma once

#include <functional>
#include <map>
#include <set>
#include <span>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/Page.h"

namespace ravel {

class Node;

/// A picture on a page. `shown`, `frame` and `slices` are in units. In `shown` and `frame`, the
/// point (0, 0) is the one that is placed at the display object's position.
struct Picture {
    /// The whole page, displayed in `box`.
    static Picture whole(Page& page, const Rect& box);
    /// The pixel of the page that is displayed at `point`, or the nearest one.
    Vec2 pixelAt(Vec2 point) const;

    Page* page = nullptr;
    Rect source;              ///< position on the page, in pixels
    Rect shown;               ///< where these pixels are displayed
    Rect frame;               ///< the full size, including the transparent margin that was cut off
    Rect slices{0, 0, 0, 0};  ///< widths of the edges that aren't stretched
    float density = 1;        ///< pixels per unit
};

/// The frames of an animation, or a single picture. Never empty.
using Sequence = std::span<const Picture>;

class Pictures {
public:
    Pictures(Log& log, std::string assetsFolder);
    ~Pictures();

    /// Finds a picture by its name on a sheet. The prefix "images/" and the suffix ".png" are
    /// optional.
    const Picture& get(std::string_view name) { return sequence(name).front(); }
    Sequence sequence(std::string_view name);
    /// Searches this sheet first, and all others only if it has no such picture.
    Sequence sequence(const std::string& sheet, std::string_view name);
    bool has(std::string_view name) { return search(name) != nullptr; }

    /// Returns a large picture with a file of its own, such as "fields/level1.jpg". The centre of
    /// the picture is placed at the display object's position.
    const Picture& file(const std::string& path, float density = 1.5F);
    /// Like `file`, for files that may be missing or invalid, such as downloads with an absolute
    /// path. Returns null if the file can't be displayed, and logs nothing.
    const Picture* tryFile(const std::string& path, float density = 1.5F);

    /// Without a renderer there are no textures, and pixels are never loaded.
    void setTextures(Textures* textures) { textures_ = textures; }
    /// Loads the pixels in the background, so that drawing them for the first time causes no delay.
    void preload(const std::string& sheet);
    void preload(const Picture& picture);
    /// Preloads the sheet and never frees its pixels, even if the next scene doesn't show them. For
    /// pictures that every screen needs, such as those of windows.
    void keep(const std::string& sheet);
    /// Call this to change the scene. Runs `change`, preloads everything that `stage` now shows,
    /// and frees all other pixels except kept ones and those that `change` has preloaded.
    void changeScene(const Node& stage, const std::function<void()>& change);
    /// Call this once a frame: uploads the pages that have been read.
    void update();
    /// True if everything that was preloaded can be drawn without delay.
    bool isReady() const { return isReady_; }
    /// Blocks until everything is loaded. For code that displays no frames meanwhile.
    void waitUntilReady();
    /// The renderer's memory for all pixels, including those of texts.
    std::size_t textureBytes() const { return textures_ ? textures_->bytes() : 0; }

private:
    struct Sheet;
    Sheet& sheet(const std::string& name);
    void read(Sheet& sheet, const std::string& name);
    const std::vector<Picture>* search(std::string_view name);
    Sequence placeholder(std::string_view name);
    void prefetch(Page& page);
    std::string wholePath(const std::string& path) const;
    const Picture* readHead(const std::string& path, float density, bool isTrusted);

    Log& log_;
    std::string folder_;
    Textures* textures_ = nullptr;
    bool isReady_ = true;
    std::map<std::string, std::unique_ptr<Sheet>, std::less<>> sheets_;
    std::map<std::string, const std::vector<Picture>*, std::less<>> byName_;
    std::vector<std::string> unread_;  // names of unread sheets; the last ones are searched first
    std::map<std::string, Picture> files_;
    std::vector<std::unique_ptr<Page>> pages_;
    Picture placeholder_;
    std::set<std::string> missing_;
    std::set<std::string> kept_;
};

}  // namespace ravel
