// Text on the screen. It is placed by the centre of its box, or by the middle of the left or right
// edge if it is aligned to this side. The layout is computed when the text is first measured or
// drawn.
#pragma once

#include "engine/Fonts.h"
#include "engine/Node.h"

namespace ravel {

enum class Align { Left, Centre, Right };

struct TextStyle {
    Font* font = nullptr;
    float size = 24;
    Color color{};
    Color outline = CLEAR;
    Align align = Align::Centre;
    float width = 0;      ///< maximum width of a line; 0: lines end only at line breaks in the text
    Vec2 room{};          ///< maximum size; larger texts are shrunk; 0: only `width` is a limit
    bool isEven = false;  ///< makes all lines about equally long
    float outlineWidth = 1.F / 14;  ///< relative to the font size

    TextStyle aligned(Align to) const { return changed(&TextStyle::align, to); }
    TextStyle wrapped(float to) const { return changed(&TextStyle::width, to); }
    TextStyle fitted(float wide, float high = 0) const {
        return changed(&TextStyle::room, Vec2{wide, high});
    }
    TextStyle colored(Color to) const { return changed(&TextStyle::color, to); }
    TextStyle evened() const { return changed(&TextStyle::isEven, true); }

private:
    template <class T>
    TextStyle changed(T TextStyle::* field, T value) const {
        TextStyle style = *this;
        style.*field = value;
        return style;
    }
};

class Text : public Node {
public:
    static constexpr float LINE_HEIGHT = 1.3F;

    Text(std::string text, const TextStyle& style) : text_(std::move(text)), style_(style) {}

    const std::string& text() const { return text_; }
    void setText(std::string text);
    const TextStyle& style() const { return style_; }
    void setStyle(const TextStyle& style);

    /// The font size after shrinking.
    float fittedSize() const { return layout().size; }
    int lineCount() const { return static_cast<int>(layout().lines.size()); }
    /// True if the font lacks a character of the text, so that an empty box is shown for it.
    bool hasMissingGlyphs() const;
    /// True if a line ends within a word. This happens only in Japanese texts, if a word is wider
    /// than a line.
    bool breaksInsideWord() const { return layout().breaksInsideWord; }

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    struct Layout {
        std::vector<Font::Line> lines;
        float size = 0;
        Vec2 extent;
        bool breaksInsideWord = false;
    };

    const Layout& layout() const;
    void write(DrawList& list, const Paint& paint, Color color, float outline) const;
    float leftOf(float width) const;

    std::string text_;
    TextStyle style_;
    mutable std::optional<Layout> layout_;
};

}  // namespace ravel
