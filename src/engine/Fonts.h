// Typefaces by file name. They measure without a renderer; glyphs and their outlines are drawn into
// shared pages when first shown, so a text that changes every tick uploads nothing.
#pragma once

#include <unordered_map>

#include "engine/Pictures.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_font_t;

namespace ravel {

class Fonts;

class Font {
public:
    /// A glyph of a line; lengths are shares of the font's size.
    struct Glyph {
        unsigned index;  ///< 0: the font lacks it
        float x;
        std::size_t byte;  ///< where its characters begin in the text
    };
    struct Line {
        std::vector<Glyph> glyphs;
        float width = 0;
    };

    /// If the file is no font, that is logged, and another of the folder stands in.
    Font(Fonts& fonts, const std::string& path);
    ~Font();

    /// One line of UTF-8, kerned.
    Line shape(std::string_view text) const;
    /// How far the base line lies below the middle of a line.
    float baseLine() const { return baseLine_; }

    /// In white, and sharp at a size of `pixels`. `outline`, by which it is swollen, and the size
    /// of the picture are shares of the font's size. It lasts until the next `Fonts::update`.
    const Picture& picture(unsigned glyph, int pixels, float outline);

private:
    friend class Fonts;
    bool open(const std::string& path);
    Picture rasterise(unsigned glyph, int pixels, float outline);

    Fonts& fonts_;
    std::string file_;
    FT_FaceRec_* face_ = nullptr;  // null if no file is a font: it then measures roughly
    hb_font_t* shaper_ = nullptr;
    float baseLine_ = 0.35F;
    std::unordered_map<std::uint64_t, Picture> pictures_;
};

class Fonts {
public:
    Fonts(Log& log, std::string assetsFolder);
    ~Fonts();

    /// "Title.ttf". It lives as long as this does.
    Font& get(const std::string& file);

    /// Between two pictures: when the glyphs have come to fill more than `MOST_PAGES`, they are
    /// dropped, and those still needed are drawn anew.
    void update();
    static constexpr std::size_t MOST_PAGES = 4;
    std::size_t pageCount() const { return pages_.size(); }

private:
    friend class Font;
    /// Finds room for a glyph: sets the page and the source of the answer.
    Picture store(const Bitmap& bitmap);

    Log& log_;
    std::string folder_;
    FT_LibraryRec_* library_ = nullptr;
    std::map<std::string, std::unique_ptr<Font>> fonts_;
    std::vector<std::unique_ptr<Page>> pages_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
};

}  // namespace ravel
