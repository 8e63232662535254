/*
 * Turns text into glyph positions, and glyphs into pictures on shared texture pages. HarfBuzz
 * places the glyphs and FreeType draws them, both from one copy of the font file. Shaping uses
 * lengths relative to the font size and needs no page; a picture is drawn on first request, stored
 * on the newest page and cached in its font. Cached pictures point to pages, so both are dropped
 * together.
 */
#include "engine/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H
#include <hb.h>

#include "engine/Files.h"
#include "engine/Log.h"

namespace ravel {
namespace {

constexpr int PAGE_SIZE = 1022;  // two fit side by side into a texture layer
constexpr int RIM = 1;
constexpr int SHAPING_SIZE = 4096;

// Writes the coverage to all four channels, so 128 becomes (128, 128, 128, 128): white with
// premultiplied alpha. The rim keeps the zeros from `resize`. Rows are found by `pitch`, which can
// exceed the width.
Bitmap whiteWithRim(const FT_Bitmap& coverage) {
    const auto width = static_cast<int>(coverage.width);
    const auto height = static_cast<int>(coverage.rows);
    Bitmap bitmap{width + 2 * RIM, height + 2 * RIM, {}};
    bitmap.pixels.resize(std::size_t{4} * bitmap.width * bitmap.height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            std::fill_n(&bitmap.pixels[std::size_t{4} * ((y + RIM) * bitmap.width + x + RIM)], 4,
                        coverage.buffer[y * coverage.pitch + x]);
        }
    }
    return bitmap;
}

}  // namespace

Font::Font(Fonts& fonts, const std::string& path) : fonts_(fonts) {
    if (open(path)) return;
    fonts.log_.error("The font " + path + " can't be read");
    const std::string folder = fonts.folder_ + "/fonts/";
    for (const std::string& other : listFiles(folder, ".ttf")) {
        if (open(folder + other + ".ttf")) return;
    }
}

bool Font::open(const std::string& path) {
    // Neither library copies these bytes, so `file_` must stay unchanged until the destructor has
    // released both.
    file_ = readFile(path).value_or("");
    if (FT_New_Memory_Face(fonts_.library_, reinterpret_cast<const FT_Byte*>(file_.data()),
                           static_cast<FT_Long>(file_.size()), 0, &face_) != 0) {
        face_ = nullptr;
        return false;
    }
    // The descender is negative: ascender 1900, descender -500 and 2000 units per EM give 1400 / 2
    // / 2000 = 0.35.
    baseLine_ = static_cast<float>(face_->ascender + face_->descender) / 2 / face_->units_per_EM;
    hb_blob_t* blob = hb_blob_create(file_.data(), static_cast<unsigned>(file_.size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    shaper_ = hb_font_create(face);
    hb_font_set_scale(shaper_, SHAPING_SIZE, SHAPING_SIZE);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return true;
}

Font::~Font() {
    hb_font_destroy(shaper_);
    FT_Done_Face(face_);
}

Font::Line Font::shape(std::string_view text) const {
    Line line;
    // Without a font, each byte counts as half the font size, so "abc" is 1.5 wide.
    if (!shaper_) {
        for (std::size_t i = 0; i < text.size(); ++i, line.width += 0.5F)
            line.glyphs.push_back({0, line.width, i});
        return line;
    }
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, -1);
    hb_buffer_set_direction(buffer,
                            HB_DIRECTION_LTR);  // also for player names in a right-to-left script
    // Fills in only what is still unset, so the direction must be set before.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(shaper_, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
        const float offset = static_cast<float>(places[i].x_offset) / SHAPING_SIZE;
        line.glyphs.push_back({glyphs[i].codepoint, line.width + offset, glyphs[i].cluster});
        line.width += static_cast<float>(places[i].x_advance) / SHAPING_SIZE;
    }
    hb_buffer_destroy(buffer);
    return line;
}

const Picture& Font::picture(unsigned glyph, int pixels, float outline) {
    // The key holds the outline in steps of 1/256 above bit 48, the size from bit 32 and the glyph
    // below, so `pixels` must stay under 65536. Outlines of 0.05 and 0.048 both give 12 and share
    // a picture.
    const auto swelling = static_cast<std::uint64_t>(outline * 256);
    const std::uint64_t key = swelling << 48 | static_cast<std::uint64_t>(pixels) << 32 | glyph;
    const auto [entry, isNew] = pictures_.try_emplace(key);
    if (isNew) entry->second = rasterise(glyph, pixels, outline);
    return entry->second;
}

Picture Font::rasterise(unsigned glyph, int pixels, float outline) {
    FT_Glyph shape = nullptr;
    if (!face_ || FT_Set_Pixel_Sizes(face_, 0, pixels) != 0 ||
        FT_Load_Glyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(face_->glyph, &shape) != 0) {
        return {};
    }
    const auto size = static_cast<float>(pixels);
    if (FT_Stroker stroker = nullptr;
        outline > 0 && FT_Stroker_New(fonts_.library_, &stroker) == 0) {
        // The radius is in 1/64 pixel: outline 0.05 at size 40 is 2 pixels, or 128.
        FT_Stroker_Set(stroker, std::lround(outline * size * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        if (drawn->bitmap.width > 0 &&
            std::max(drawn->bitmap.width, drawn->bitmap.rows) <= PAGE_SIZE - 2 * RIM) {
            picture = fonts_.store(whiteWithRim(drawn->bitmap));
            // FreeType measures `top` upwards from the baseline, but y grows downwards here. With
            // left 2 and top 30, the corner including the rim is (1, -31).
            const Vec2 corner =
                Vec2{static_cast<float>(drawn->left - RIM), static_cast<float>(-drawn->top - RIM)};
            const Vec2 far = corner + picture.source.size();
            picture.shown = {corner.x / size, corner.y / size, far.x / size, far.y / size};
        }
    }
    FT_Done_Glyph(shape);
    return picture;
}

Fonts::Fonts(Log& log, std::string assetsFolder) : log_(log), folder_(std::move(assetsFolder)) {
    FT_Init_FreeType(&library_);
}

Fonts::~Fonts() {
    // The fonts must release their faces before the library is closed; as a member, the map would
    // be destroyed only after this body.
    fonts_.clear();
    FT_Done_FreeType(library_);
}

Font& Fonts::get(const std::string& file) {
    std::unique_ptr<Font>& font = fonts_[file];
    if (!font) font = std::make_unique<Font>(*this, folder_ + "/fonts/" + file);
    return *font;
}

void Fonts::update() {
    if (pages_.size() <= MOST_PAGES) return;
    // The pictures hold pointers to the pages, so they go first. `store` resets its position when
    // it finds no page.
    for (const auto& [file, font] : fonts_) font->pictures_.clear();
    pages_.clear();
}

// Fills a page in rows, each as high as its tallest glyph. At x 1000, a width of 30 would pass
// 1022, so a new row begins; if that is too low on the page, a new page does. The bitmap must fit
// into an empty page, which `rasterise` checks.
Picture Fonts::store(const Bitmap& bitmap) {
    if (x_ + bitmap.width > PAGE_SIZE) {
        y_ += rowHeight_;
        x_ = rowHeight_ = 0;
    }
    if (pages_.empty() || y_ + bitmap.height > PAGE_SIZE) {
        pages_.push_back(std::make_unique<Page>(Bitmap::filled(PAGE_SIZE, PAGE_SIZE, 0)));
        x_ = y_ = rowHeight_ = 0;
    }
    pages_.back()->write(x_, y_, bitmap);
    Picture picture;
    picture.page = pages_.back().get();
    picture.source = {static_cast<float>(x_), static_cast<float>(y_),
                      static_cast<float>(x_ + bitmap.width),
                      static_cast<float>(y_ + bitmap.height)};
    x_ += bitmap.width;
    rowHeight_ = std::max(rowHeight_, bitmap.height);
    return picture;
}

}  // namespace ravel
