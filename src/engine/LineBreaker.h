// Splits a text into lines. Words are separated only by normal spaces; Chinese and Japanese have
// none and follow the rules in docs/assets.md. A text that contains kana is treated as Japanese.
#pragma once

#include <string_view>
#include <vector>

namespace ravel {

class LineBreaker {
public:
    /// A range of bytes of the text, without the spaces at which the text was split.
    struct Line {
        std::size_t from, to;
        float width;
        bool endsInsideWord;
    };

    /// `starts` holds, for each byte of the UTF-8 text and for its end, the x position it would
    /// have if the whole text were a single line.
    LineBreaker(std::string_view text, std::vector<float> starts);

    /// If `width` is 0, lines end only at line breaks in the text. Words of letters are never
    /// split, so a line can be wider than `width`.
    std::vector<Line> lines(float width) const;
    /// Returns as many lines as `lines`, but all as narrow as possible. Chinese and Japanese lines
    /// end at punctuation marks if this needs no additional line.
    std::vector<Line> evenLines(float width) const;

private:
    /// How good a position is for a line break, from worst to best.
    enum class Gap { None, InWord, BetweenWords, AfterClause, Forced };

    /// A possible line break: where the line would end, and where the next one would begin.
    struct Break {
        std::size_t end, next;
        Gap gap;
    };

    static Gap gapInScript(char32_t before, char32_t here, char32_t after, bool isJapanese);
    std::size_t lastBreakOfLine(std::size_t first, std::size_t from, float width) const;
    std::vector<Line> narrowest(float width) const;
    float widthOf(std::size_t from, std::size_t to) const { return starts_[to] - starts_[from]; }

    std::vector<float> starts_;
    std::vector<Break> breaks_;  // the last one is the end of the text
};

}  // namespace ravel
