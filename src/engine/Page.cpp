/*
 * Brings the pixels of a page into its area of the texture, from a file or from a bitmap in
 * memory. For a file, `prefetch` creates an empty `Loading`, `beginReading` gives it a future,
 * `hasArrived` polls that, and `upload` takes the result or, if no read was begun, reads the file
 * itself. A page made from pixels keeps them in `written_` and uploads just the box that has
 * changed.
 */
#include "engine/Page.h"

#include <zstd.h>

#include <algorithm>
#include <future>
#include <utility>

#include "engine/Files.h"
#include "engine/Log.h"

namespace ravel {
namespace {

Rect boxAt(int x, int y, const Bitmap& bitmap) {
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(x + bitmap.width),
            static_cast<float>(y + bitmap.height)};
}

// Index of a pixel's first byte, at four bytes per pixel: in a bitmap 10 wide, (3, 2) is at 4 * (2
// * 10 + 3) = 92.
std::ptrdiff_t offsetIn(const Bitmap& bitmap, int x, int y) {
    return std::ptrdiff_t{4} * (y * bitmap.width + x);
}

Bitmap read(const Textures& textures, const std::string& path, int width, int height) {
    if (!path.ends_with(".zst")) {
        Bitmap bitmap = textures.decode(path);
        if (bitmap.width != width || bitmap.height != height)
            throw std::runtime_error("wrong size");
        return bitmap;
    }
    const std::optional<std::string> packed = readFile(path);
    if (!packed) throw std::runtime_error("it can't be read");
    Bitmap bitmap = Bitmap::filled(width, height, 0);
    auto& pixels = bitmap.pixels;
    // On failure zstd returns an error code instead of the size, so this one comparison catches
    // both damaged data and data of another length.
    if (ZSTD_decompress(pixels.data(), pixels.size(), packed->data(), packed->size()) !=
        pixels.size()) {
        throw std::runtime_error("it is damaged");
    }
    return bitmap;
}

}  // namespace

// The future is invalid between `prefetch` and `beginReading`; this tells a requested page from
// one being read.
struct Page::Loading {
    std::future<Bitmap> bitmap;
};

Page::Page(Log& log, std::string path, int width, int height)
    : log_(&log), path_(std::move(path)), width_(width), height_(height) {}

Page::Page(Bitmap pixels, bool isOpaque)
    : width_(pixels.width),
      height_(pixels.height),
      written_(std::move(pixels)),
      changed_(boxAt(0, 0, written_)),
      isOpaque_(isOpaque) {}

Page::~Page() = default;

void Page::prefetch() {
    isUsed_ = true;
    if (!isUpToDate_ && !loading_ && !path_.empty()) loading_ = std::make_unique<Loading>();
}

void Page::beginReading(const Textures& textures) {
    if (!loading_ || loading_->bitmap.valid()) return;
    // If the system can't start a thread, the file is read when the page is needed.
    loading_->bitmap = std::async(std::launch::async | std::launch::deferred, read,
                                  std::cref(textures), path_, width_, height_);
}

bool Page::hasArrived() const {
    // A deferred read counts as arrived too, because it starts only when `get` is called; waiting
    // for it would never end.
    return loading_ && loading_->bitmap.valid() &&
           loading_->bitmap.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

void Page::unloadIfUnused() {
    if (isUsed_ || path_.empty()) return;
    // If the file is still being read, destroying the future waits for that thread.
    loading_.reset();
    area_.reset();
    isUpToDate_ = false;
}

// The bitmap must lie entirely within the page, because nothing is clipped here.
void Page::write(int x, int y, const Bitmap& bitmap) {
    for (int line = 0; line < bitmap.height; ++line) {
        std::copy_n(bitmap.pixels.begin() + offsetIn(bitmap, 0, line), 4 * bitmap.width,
                    written_.pixels.begin() + offsetIn(written_, x, y + line));
    }
    changed_ = changed_.united(boxAt(x, y, bitmap));
    isUpToDate_ = false;
}

Bitmap Page::takeFromFile(Textures& textures) {
    // Emptied first, so that the page is no longer awaited even if reading fails.
    const std::unique_ptr<Loading> loading = std::move(loading_);
    try {
        // `get` rethrows what `read` threw in its thread, so both ways of reading end in the same
        // handler.
        Bitmap bitmap = loading && loading->bitmap.valid() ? loading->bitmap.get()
                                                           : read(textures, path_, width_, height_);
        isOpaque_ = path_.ends_with(".jpg");
        return bitmap;
    } catch (const std::exception& problem) {
        if (!hasLoggedFailure_)
            log_->error("The picture " + path_ + " is left out: " + problem.what());
        hasLoggedFailure_ = true;
        isOpaque_ = false;
        // 128 fills the alpha as well, hence `isOpaque_` is false.
        return Bitmap::filled(width_, height_, 128);
    }
}

void Page::reserve(Textures& textures) {
    if (!area_) area_ = textures.reserve(width_, height_);
}

void Page::upload(Textures& textures) {
    reserve(textures);
    isUpToDate_ = true;
    if (!path_.empty()) return textures.upload(*area_, takeFromFile(textures).pixels.data());

    const Rect box = changed_;
    changed_ = {};
    const auto x = static_cast<int>(box.left);
    const auto y = static_cast<int>(box.top);
    Bitmap part = Bitmap::filled(static_cast<int>(box.width()), static_cast<int>(box.height()), 0);
    for (int line = 0; line < part.height; ++line) {
        std::copy_n(written_.pixels.begin() + offsetIn(written_, x, y + line), 4 * part.width,
                    part.pixels.begin() + offsetIn(part, 0, line));
    }
    textures.upload({area_->layer, area_->x + x, area_->y + y, part.width, part.height},
                    part.pixels.data());
}

}  // namespace ravel
