// A rectangle of pixels that pictures are cut from, and its way into the one texture that the
// renderer draws with. A page is loaded when it is first drawn, or earlier on a thread of its own;
// a game without a renderer never loads one.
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

/// Red, green, blue and alpha, row by row from the top, colours multiplied by alpha.
struct Bitmap {
    static Bitmap filled(int width, int height, std::uint8_t value) {
        return {width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height, value)};
    }

    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
};

/// The renderer's side: layers of 2048 x 2048 pixels in which pages find room. The base class
/// takes all and keeps nothing.
class Textures {
public:
    static constexpr int LAYER_SIZE = 2048;

    struct Area {
        int layer = 0, x = 0, y = 0, width = 0, height = 0;
    };

    virtual ~Textures() = default;

    /// The room is taken for as long as the answer is held. Only `prepare` moves it.
    virtual std::shared_ptr<const Area> reserve(int width, int height) {
        return std::make_shared<Area>(Area{.width = width, .height = height});
    }
    /// `pixels` holds exactly the rectangle `place`. It takes long if that was not prepared.
    virtual void upload(const Area& /*area*/, const std::uint8_t* /*pixels*/) {}
    /// Between two pictures: has the memory for all that is reserved made in the background, and
    /// answers whether it is there.
    virtual bool prepare() { return true; }
    /// Lets `prepare` pack all pages anew, into no more memory than they need.
    virtual void tidy() {}
    /// Reads a JPEG or PNG file, on any thread. Throws if it can't.
    virtual Bitmap decode(const std::string& /*path*/) const { return {}; }
    /// Draws the list on black into a bitmap of that size.
    virtual Bitmap photograph(const DrawList& /*list*/, int /*width*/, int /*height*/) {
        return {};
    }
    /// What the layers take, used or not.
    virtual std::size_t bytes() const { return 0; }
};

class Page {
public:
    /// From a file: packed pixels (.zst), JPEG or PNG. If that fails, it is logged and shown grey.
    Page(Log& log, std::string path, int width, int height);
    /// From pixels, which `write` may change.
    explicit Page(Bitmap pixels, bool isOpaque = false);
    ~Page();

    int width() const { return width_; }
    int height() const { return height_; }
    /// Known once it is loaded.
    bool isOpaque() const { return isOpaque_; }

    /// Where it lies, after loading it if need be.
    const Textures::Area& loadInto(Textures& textures) {
        isUsed_ = true;
        if (!isUpToDate_) upload(textures);
        return *area_;
    }

    // In advance: `prefetch` asks for the file, `beginReading` reads it in the background, and once
    // it `hasArrived`, `place` hands its pixels over.

    void prefetch();
    /// From `prefetch` until `place` has the pixels.
    bool isAwaited() const { return loading_ != nullptr; }
    void beginReading(const Textures& textures);
    bool hasArrived() const;
    void reserve(Textures& textures);

    /// It counts as unused until it is drawn or prefetched again.
    void markUnused() { isUsed_ = false; }
    /// Gives its room back, unless it has no file to come from again.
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
