// Words on the screen. Its point is the middle of its box, or the middle of the box's left or right
// edge if it is aligned there. It is laid out when first measured or drawn.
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
    float width = 0;      ///< lines are broken to fit into it; 0: only where the text breaks them
    Vec2 room{};          ///< what is wider or higher is shrunk until it fits; 0: no limit
    bool isEven = false;  ///< its lines are as narrow as their number allows: for bubbles
    float outlineWidth = 1.F / 14;  ///< as a share of the size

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

    /// The size at which it is shown: that of its style, or less if it had to shrink.
    float fittedSize() const { return layout().size; }
    int lineCount() const { return static_cast<int>(layout().lines.size()); }
    /// Whether it shows an empty box for a character that its font lacks.
    bool hasMissingGlyphs() const;
    /// Only Japanese does, where a word is wider than a line.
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
