// Where the lines of a text end. Only the plain blank parts words; Chinese and Japanese, which have
// none, follow the rules in docs/assets.md. A text with kana in it is taken for Japanese.
#pragma once

#include <string_view>
#include <vector>

namespace ravel {

class LineBreaker {
public:
    /// Bytes of the text, without the blanks at which it was broken.
    struct Line {
        std::size_t from, to;
        float width;
        bool endsInsideWord;
    };

    /// `starts` tells for each byte of the UTF-8 text, and for its end, how far right it would
    /// begin if all stood in one line.
    LineBreaker(std::string_view text, std::vector<float> starts);

    /// With a width of 0, only where the text breaks them. A word of letters is never cut, so a
    /// line may be too wide.
    std::vector<Line> lines(float width) const;
    /// As many as `lines` gives, but as narrow as that number allows. Chinese and Japanese lines
    /// end at punctuation if that takes no further line.
    std::vector<Line> evenLines(float width) const;

private:
    /// From the worst place for a line to end to the best.
    enum class Gap { None, InWord, BetweenWords, AfterClause, Forced };

    /// A place where a line may end, and where the next one then begins.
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
