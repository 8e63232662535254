#include "engine/Text.h"

#include "engine/DrawList.h"

namespace ravel {
namespace {

constexpr float OUTLINE = 1.F / 14;  // of the size
constexpr float SMALLEST_SIZE = 6;

/// Glyphs are drawn in a few sizes only, so that a text that grows and shrinks needs no new ones.
int sharpSize(float pixels) {
    for (const int size : {16, 22, 30, 42, 60, 84}) {
        if (pixels <= static_cast<float>(size)) return size;
    }
    return 120;
}

void breakLines(const Font& font, std::string_view paragraph, float width,
                std::vector<Font::Line>& lines) {
    while (true) {
        Font::Line line = font.shape(paragraph);
        std::size_t end = paragraph.size();
        while (width > 0 && line.width > width) {
            const std::size_t blank = paragraph.substr(0, end).rfind(' ');
            if (blank == std::string_view::npos) break;
            end = blank;
            line = font.shape(paragraph.substr(0, end));
        }
        lines.push_back(std::move(line));
        if (end == paragraph.size()) return;
        paragraph.remove_prefix(end + 1);
    }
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

Text::Layout Text::layoutAt(float size) const {
    Layout layout{{}, size, {}};
    for (std::size_t from = 0; from <= text_.size();) {
        const std::size_t to = std::min(text_.find('\n', from), text_.size());
        breakLines(*style_.font, std::string_view(text_).substr(from, to - from),
                   style_.width / size, layout.lines);
        from = to + 1;
    }
    for (const Font::Line& line : layout.lines) {
        layout.extent = {std::max(layout.extent.x, line.width * size),
                         layout.extent.y + LINE_HEIGHT * size};
    }
    return layout;
}

const Text::Layout& Text::layout() const {
    if (layout_) return *layout_;
    const Vec2 room{style_.room.x > 0 ? style_.room.x : style_.width, style_.room.y};
    const auto fits = [&](Vec2 extent) {
        return (room.x <= 0 || extent.x <= room.x) && (room.y <= 0 || extent.y <= room.y);
    };
    layout_ = layoutAt(style_.size);
    while (!fits(layout_->extent) && layout_->size > SMALLEST_SIZE) {
        layout_ = layoutAt(layout_->size * 0.96F);
    }
    return *layout_;
}

float Text::leftOf(float width) const {
    return style_.align == Align::Left ? 0 : style_.align == Align::Centre ? -width / 2 : -width;
}

Rect Text::localBounds() const {
    const Vec2 extent = layout().extent;
    return {leftOf(extent.x), -extent.y / 2, leftOf(extent.x) + extent.x, extent.y / 2};
}

void Text::draw(DrawList& list, const Paint& paint) const {
    const Layout& shown = layout();
    const int pixels = sharpSize(shown.size * paint.transform.meanScale() * list.pixelScale);
    const auto write = [&](Color color, float outline) {
        const Ink ink(paint, color);
        float y = -shown.extent.y / 2 + (LINE_HEIGHT / 2 + style_.font->baseLine()) * shown.size;
        for (const Font::Line& line : shown.lines) {
            const float left = leftOf(line.width * shown.size);
            for (const Font::Glyph& glyph : line.glyphs) {
                const Picture& picture = style_.font->picture(glyph.index, pixels, outline);
                if (!picture.page) continue;
                const Affine place{shown.size, 0, 0, shown.size, left + glyph.x * shown.size, y};
                list.picture(picture, paint.transform * place, ink, paint.clip);
            }
            y += LINE_HEIGHT * shown.size;
        }
    };
    if (style_.outline.a > 0) write(style_.outline, OUTLINE);
    write(style_.color, 0);
}

}  // namespace ravel
