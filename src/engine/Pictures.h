// All pictures of the game by name. Their descriptions are read when first asked for and then
// stay, so references to them never dangle; only the pixels come and go. What is missing is
// logged once and answered with a stand-in.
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

/// A rectangle of a page. Sizes are units, measured from the point that the game places.
struct Picture {
    /// All of a page, shown in `box`.
    static Picture whole(Page& page, const Rect& box);
    /// The pixel of the page that is shown at that point, or the nearest.
    Vec2 pixelAt(Vec2 point) const;

    Page* page = nullptr;
    Rect source;  ///< on the page, in pixels
    Rect shown;   ///< where those pixels go
    Rect frame;   ///< what counts as its size, with the clear margin that was trimmed off
    Rect slices{0, 0, 0, 0};  ///< how much at each edge keeps its size when it is stretched
    float density = 1;        ///< pixels per unit
};

/// The frames of an animation, or one alone; never empty.
using Sequence = std::span<const Picture>;

class Pictures {
public:
    Pictures(Log& log, std::string assetsFolder);
    ~Pictures();

    /// By its name on a sheet. "images/" before and ".png" after a name may be left out or not.
    const Picture& get(std::string_view name) { return sequence(name).front(); }
    Sequence sequence(std::string_view name);
    /// Looks on that sheet first, and on all others only if the name isn't there.
    Sequence sequence(const std::string& sheet, std::string_view name);
    bool has(std::string_view name) { return search(name) != nullptr; }

    /// A large picture with a file of its own, such as "fields/level1.jpg", around its middle.
    const Picture& file(const std::string& path, float density = 1.5F);
    /// The same for a file that may be missing or be anything at all, such as a download with its
    /// absolute path. Null, and nothing in the log, if it can't be shown.
    const Picture* tryFile(const std::string& path, float density = 1.5F);

    /// Without a renderer there are no textures, and nothing is ever loaded.
    void setTextures(Textures* textures) { textures_ = textures; }
    /// Has the pixels read in the background, so that their first drawing does not stall.
    void preload(const std::string& sheet);
    void preload(const Picture& picture);
    /// Preloads it, and no change of scene frees it.
    void keep(const std::string& sheet);
    /// For a change of scene. Runs `change`, then preloads what `stage` would draw and frees the
    /// pixels of all else, except for what `change` has preloaded.
    void changeScene(const Node& stage, const std::function<void()>& change);
    /// Once a frame: hands over what has arrived.
    void update();
    /// Whether all that was preloaded can be drawn at once.
    bool isReady() const { return isReady_; }
    /// For code that shows no frames meanwhile.
    void waitUntilReady();
    /// The memory that the renderer holds for all pixels, those of glyphs too.
    std::size_t textureBytes() const { return textures_ ? textures_->bytes() : 0; }

private:
    struct Sheet;
    Sheet& sheet(const std::string& name);
    void read(Sheet& sheet, const std::string& name);
    const std::vector<Picture>* search(std::string_view name);
    Sequence standIn(std::string_view name);
    void prefetch(Page& page);
    std::string wholePath(const std::string& path) const;
    const Picture* readHead(const std::string& path, float density, bool isTrusted);

    Log& log_;
    std::string folder_;
    Textures* textures_ = nullptr;
    bool isReady_ = true;
    std::map<std::string, std::unique_ptr<Sheet>, std::less<>> sheets_;
    std::map<std::string, const std::vector<Picture>*, std::less<>> byName_;
    std::vector<std::string> unread_;  // the likeliest last
    std::map<std::string, Picture> files_;
    std::vector<std::unique_ptr<Page>> pages_;
    Picture standIn_;
    std::set<std::string> missing_;
    std::set<std::string> kept_;
};

}  // namespace ravel
