// A page is a rectangle of pixels with one or more pictures. The renderer draws everything from a
// single texture, into which pages are loaded when they are first drawn, or earlier in the
// background. Without a renderer, no page is ever loaded.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

class DrawList;
class Log;

/// RGBA pixels, row by row from the top. The colours are multiplied by the alpha.
struct Bitmap {
    static Bitmap filled(int width, int height, std::uint8_t value) {
        return {width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height, value)};
    }

    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
};

/// The renderer's texture memory: layers of 2048 x 2048 pixels that are filled with pages. This
/// base class accepts all calls and stores nothing.
class Textures {
public:
    static constexpr int LAYER_SIZE = 2048;

    struct Area {
        int layer = 0, x = 0, y = 0, width = 0, height = 0;
    };

    virtual ~Textures() = default;

    /// Reserves space for as long as the returned pointer is held. Only `prepare` may move the
    /// area.
    virtual std::shared_ptr<const Area> reserve(int width, int height) {
        return std::make_shared<Area>(Area{.width = width, .height = height});
    }
    /// Copies pixels into the texture. `pixels` must have the size of `area`. This is slow if
    /// `prepare` hasn't allocated the memory before.
    virtual void upload(const Area& /*area*/, const std::uint8_t* /*pixels*/) {}
    /// Call this between two frames. Allocates memory for all reserved areas in the background, and
    /// returns true once it is available.
    virtual bool prepare() { return true; }
    /// Lets the next `prepare` move pages together, so that they need as little memory as possible.
    virtual void tidy() {}
    /// Reads a JPEG or PNG file. Can be called from any thread. Throws if it fails.
    virtual Bitmap decode(const std::string& /*path*/) const { return {}; }
    /// Draws the list into a bitmap of this size, on a black background.
    virtual Bitmap photograph(const DrawList& /*list*/, int /*width*/, int /*height*/) {
        return {};
    }
    /// Memory of all layers in bytes, whether they are used or not.
    virtual std::size_t bytes() const { return 0; }
};

class Page {
public:
    /// Creates a page from a file: compressed pixels (.zst), JPEG or PNG. If the file can't be
    /// read, this is logged and the page is grey.
    Page(Log& log, std::string path, int width, int height);
    /// Creates a page from pixels, which `write` can change.
    explicit Page(Bitmap pixels, bool isOpaque = false);
    ~Page();

    int width() const { return width_; }
    int height() const { return height_; }
    /// True if surely no pixel is transparent. Correct only after loading.
    bool isOpaque() const { return isOpaque_; }

    /// Returns the page's area in the texture. Loads the page first if necessary.
    const Textures::Area& loadInto(Textures& textures) {
        isUsed_ = true;
        if (!isUpToDate_) upload(textures);
        return *area_;
    }

    // To load a page in advance, `prefetch` requests it, `beginReading` reads its file in the
    // background, and `loadInto` uploads the pixels once `hasArrived` is true.

    void prefetch();
    /// True from `prefetch` until `loadInto` has uploaded the pixels.
    bool isAwaited() const { return loading_ != nullptr; }
    void beginReading(const Textures& textures);
    bool hasArrived() const;
    void reserve(Textures& textures);

    /// Marks the page as unused until it is drawn or prefetched again.
    void markUnused() { isUsed_ = false; }
    /// Frees the texture memory of an unused page. Pages without a file stay, because they couldn't
    /// be loaded again.
    void unloadIfUnused();

    void write(int x, int y, const Bitmap& bitmap);

private:
    struct Loading;
    void upload(Textures& textures);
    Bitmap takeFromFile(Textures& textures);

    Log* log_ = nullptr;  // null if the page has no file
    bool hasLoggedFailure_ = false;
    std::string path_;
    int width_;
    int height_;
    std::unique_ptr<Loading> loading_;
    Bitmap written_;
    Rect changed_;
    std::shared_ptr<const Textures::Area> area_;
    bool isUpToDate_ = false;
    bool isUsed_ = false;
    bool isOpaque_ = false;
};

}  // namespace ravel
