#include "engine/Page.h"

#include <zstd.h>

#include <algorithm>
#include <future>
#include <utility>

#include "engine/Files.h"
#include "engine/Log.h"

namespace ravel {
namespace {

Bitmap filled(int width, int height, std::uint8_t value) {
    return {width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height, value)};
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
    Bitmap bitmap = filled(width, height, 0);
    auto& pixels = bitmap.pixels;
    if (ZSTD_decompress(pixels.data(), pixels.size(), packed->data(), packed->size()) !=
        pixels.size()) {
        throw std::runtime_error("it is damaged");
    }
    return bitmap;
}

}  // namespace

struct Page::Loading {
    std::future<Bitmap> bitmap;
};

Page::Page(Log& log, std::string path, int width, int height)
    : log_(&log), path_(std::move(path)), width_(width), height_(height) {}

Page::Page(int width, int height)
    : width_(width), height_(height), written_(filled(width, height, 0)), changedBottom_(height) {}

Page::~Page() {
    if (textures_) textures_->release(place_);
}

void Page::prefetch(Textures& textures) {
    isUsed_ = true;
    if (isUpToDate_ || loading_ || path_.empty()) return;
    loading_ = std::make_unique<Loading>(
        Loading{std::async(std::launch::async, read, std::cref(textures), path_, width_, height_)});
}

bool Page::hasArrived() const {
    return loading_ &&
           loading_->bitmap.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Page::unloadIfUnused() {
    if (std::exchange(isUsed_, false) || !textures_ || path_.empty()) return;
    std::exchange(textures_, nullptr)->release(place_);
    isUpToDate_ = false;
}

void Page::write(int x, int y, const Bitmap& bitmap) {
    const std::ptrdiff_t row = std::ptrdiff_t{4} * bitmap.width;
    for (int line = 0; line < bitmap.height; ++line) {
        std::copy_n(bitmap.pixels.begin() + line * row, row,
                    written_.pixels.begin() + std::ptrdiff_t{4} * ((y + line) * width_ + x));
    }
    changedTop_ = isUpToDate_ ? y : std::min(changedTop_, y);
    changedBottom_ = std::max(isUpToDate_ ? 0 : changedBottom_, y + bitmap.height);
    isUpToDate_ = false;
}

Bitmap Page::takeFromFile(Textures& textures) {
    const std::unique_ptr<Loading> loading = std::move(loading_);
    try {
        return loading ? loading->bitmap.get() : read(textures, path_, width_, height_);
    } catch (const std::exception& problem) {
        log_->error("The picture " + path_ + " is left out: " + problem.what());
        return filled(width_, height_, 128);
    }
}

void Page::upload(Textures& textures) {
    if (!textures_) place_ = textures.reserve(width_, height_);
    textures_ = &textures;
    isUpToDate_ = true;
    if (!path_.empty()) return textures.upload(place_, takeFromFile(textures).pixels.data());

    Textures::Place rows = place_;
    rows.y += changedTop_;
    rows.height = changedBottom_ - changedTop_;
    textures.upload(rows, &written_.pixels[std::size_t{4} * changedTop_ * width_]);
}

}  // namespace ravel
