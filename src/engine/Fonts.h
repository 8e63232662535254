// Fonts by file name. Texts can be measured without a renderer. Each glyph is drawn into a shared
// page when it is first shown, so later texts can reuse it.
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
    /// A glyph of a line. Lengths are relative to the font size.
    struct Glyph {
        unsigned index;  ///< 0 if the font has no such glyph
        float x;
        std::size_t byte;  ///< index of its first byte in the text
    };
    struct Line {
        std::vector<Glyph> glyphs;
        float width = 0;
    };

    /// If the file isn't a font, this is logged, and another font of the folder is used.
    Font(Fonts& fonts, const std::string& path);
    ~Font();

    /// Lays out one line of UTF-8 text, with kerning.
    Line shape(std::string_view text) const;
    /// Distance from the middle of a line down to its baseline, relative to the font size.
    float baseLine() const { return baseLine_; }

    /// The glyph in white, drawn for a font size of `pixels`. `outline` is the width that is added
    /// around the glyph; like the picture's size, it is relative to the font size. The picture is
    /// valid until the next `Fonts::update`.
    const Picture& picture(unsigned glyph, int pixels, float outline);

private:
    friend class Fonts;
    bool open(const std::string& path);
    Picture rasterise(unsigned glyph, int pixels, float outline);

    Fonts& fonts_;
    std::string file_;
    FT_FaceRec_* face_ = nullptr;  // null if no font could be read; texts are then measured roughly
    hb_font_t* shaper_ = nullptr;
    float baseLine_ = 0.35F;
    std::unordered_map<std::uint64_t, Picture> pictures_;
};

class Fonts {
public:
    Fonts(Log& log, std::string assetsFolder);
    ~Fonts();

    /// For example "Title.ttf". The reference is valid as long as this object.
    Font& get(const std::string& file);

    /// Call this between two frames. If the glyphs fill more than `MOST_PAGES`, all are dropped and
    /// drawn again when needed.
    void update();
    static constexpr std::size_t MOST_PAGES = 4;
    std::size_t pageCount() const { return pages_.size(); }

private:
    friend class Font;
    /// Copies a glyph to a page with free space. The returned picture has only its page and source
    /// set.
    Picture store(const Bitmap& bitmap);

    Log& log_;
    std::string folder_;
    FT_LibraryRec_* library_ = nullptr;
    std::map<std::string, std::unique_ptr<Font>> fonts_;
    std::vector<std::unique_ptr<Page>> pages_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
};

}  // namespace ravel
