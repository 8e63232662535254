/*
 * Shapes a string into one long line of glyphs, breaks and shrinks it to the space that the style
 * allows, and draws the glyphs as pictures. Measuring and drawing share one cached layout, which a
 * new text or style discards and the next use computes again. Glyph positions and line widths in
 * it are multiples of the font size, whereas its extent is already multiplied by the size.
 */
#include "engine/Text.h"

#include "engine/DrawList.h"
#include "engine/LineBreaker.h"

namespace ravel {
namespace {

constexpr float SMALLEST_SIZE = 6;

/// Glyphs are drawn in a few sizes only, so that a growing or shrinking text needs no new ones.
int cachedGlyphSize(float pixels) {
    // Rounds up, so that glyphs of up to 170 pixels need no enlarging: 25 pixels take size 30.
    for (const int size : {16, 22, 30, 42, 60, 84, 120}) {
        if (pixels <= static_cast<float>(size)) return size;
    }
    return 170;
}

std::vector<float> startsOfBytes(const Font::Line& whole, std::size_t bytes) {
    // The extra entry gives the end of the text the full width. With glyphs at bytes 0 and 3,
    // bytes 1 to 3 all get the second glyph's x.
    std::vector<float> starts(bytes + 1, whole.width);
    std::size_t byte = 0;
    for (const Font::Glyph& glyph : whole.glyphs) {
        while (byte <= glyph.byte) starts[byte++] = glyph.x;
    }
    return starts;
}

Font::Line partOf(const Font::Line& whole, const LineBreaker::Line& line) {
    const auto first = std::ranges::lower_bound(whole.glyphs, line.from, {}, &Font::Glyph::byte);
    const auto end = std::ranges::lower_bound(whole.glyphs, line.to, {}, &Font::Glyph::byte);
    Font::Line part{{first, end}, line.width};
    // Each line starts at x 0 again. A line without glyphs never reaches `first->x`, which could
    // be past the last glyph.
    for (Font::Glyph& glyph : part.glyphs) glyph.x -= first->x;
    return part;
}

Vec2 extentOf(const std::vector<LineBreaker::Line>& lines, float size) {
    return Vec2{std::ranges::max(lines, {}, &LineBreaker::Line::width).width,
                static_cast<float>(lines.size()) * Text::LINE_HEIGHT} *
           size;
}

}  // namespace

void Text::setText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    layout_.reset();
}

void Text::setStyle(const TextStyle& style) {
    style_ = style;
    layout_.reset();
}

// The text is shaped only once, as a single line. Breaking and shrinking it only changes numbers.
const Text::Layout& Text::layout() const {
    if (layout_) return *layout_;
    const Font::Line whole = style_.font->shape(text_);
    const LineBreaker breaker(text_, startsOfBytes(whole, text_.size()));
    // If `room` has no width, the line width is the limit, so that a word too long for a line also
    // shrinks the text.
    const Vec2 room{style_.room.x > 0 ? style_.room.x : style_.width, style_.room.y};
    const auto fits = [&](Vec2 extent) {
        return (room.x <= 0 || extent.x <= room.x) && (room.y <= 0 || extent.y <= room.y);
    };
    float size = style_.size;
    std::vector<LineBreaker::Line> lines = breaker.lines(style_.width / size);
    // Smaller text has room for more on a line, so each step breaks it again. From 24 the sizes go
    // to 23.04, then about 22.12. The last one can lie just below SMALLEST_SIZE, and the text may
    // still be too large then.
    while (!fits(extentOf(lines, size)) && size > SMALLEST_SIZE) {
        size *= 0.96F;
        lines = breaker.lines(style_.width / size);
    }
    if (style_.isEven) lines = breaker.evenLines(style_.width / size);

    layout_ = {{},
               size,
               extentOf(lines, size),
               std::ranges::any_of(lines, &LineBreaker::Line::endsInsideWord)};
    for (const LineBreaker::Line& line : lines) layout_->lines.push_back(partOf(whole, line));
    return *layout_;
}

bool Text::hasMissingGlyphs() const {
    return std::ranges::any_of(layout().lines, [](const Font::Line& line) {
        return std::ranges::count(line.glyphs, 0U, &Font::Glyph::index) > 0;
    });
}

float Text::leftOf(float width) const {
    return style_.align == Align::Left ? 0 : style_.align == Align::Centre ? -width / 2 : -width;
}

Rect Text::localBounds() const {
    const Vec2 extent = layout().extent;
    return {leftOf(extent.x), -extent.y / 2, leftOf(extent.x) + extent.x, extent.y / 2};
}

void Text::write(DrawList& list, const Paint& paint, Color color, float outline) const {
    if (color.a <= 0) return;
    const Layout& shown = layout();
    const int pixels = cachedGlyphSize(shown.size / list.pixelIn(paint));
    const Ink ink(paint, color);
    // Baseline of the first line: with two lines at size 10 the box starts at -13, the line's
    // middle is at -6.5, and the font's offset is added to that.
    float y = -shown.extent.y / 2 + (LINE_HEIGHT / 2 + style_.font->baseLine()) * shown.size;
    for (const Font::Line& line : shown.lines) {
        const float left = leftOf(line.width * shown.size);
        for (const Font::Glyph& glyph : line.glyphs) {
            const Picture& picture = style_.font->picture(glyph.index, pixels, outline);
            if (!picture.page) continue;
            const Affine place{shown.size, 0, 0, shown.size, left + glyph.x * shown.size, y};
            list.addPicture(picture, paint.transform * place, ink, paint.clip);
        }
        y += LINE_HEIGHT * shown.size;
    }
}

void Text::draw(DrawList& list, const Paint& paint) const {
    if (list.isRehearsal) return;  // would create glyphs for another size than that of the display
    // The outline of the whole text goes first, so that it doesn't cover the fill of a
    // neighbouring letter.
    write(list, paint, style_.outline, style_.outlineWidth);
    write(list, paint, style_.color, 0);
}

}  // namespace ravel
