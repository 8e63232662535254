/*
 * Splits text into lines that fit a width, including Japanese and Chinese text without spaces. The
 * constructor collects all possible breaks once, in text order, each rated by how well it suits a
 * line end. `lines` then fills each line as far as it can, and `evenLines` searches for a smaller
 * width with the same number of lines, preferring to end lines at clauses.
 */
#include "engine/LineBreaker.h"

#include <algorithm>
#include <optional>

#include "engine/Utf8.h"

namespace ravel {
namespace {

// A line must not begin with one of these characters (CLOSING and CLINGING).
constexpr std::u32string_view CLOSING = U"、。，！？：；…・」』”）》";
constexpr std::u32string_view CLINGING =
    U"ー々〜～ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ!?,.:;%)";
// A line must not end with one of these characters.
constexpr std::u32string_view OPENING = U"「『“（《(";
/// These characters end a clause. The best position for a line break is behind them.
constexpr std::u32string_view PAUSES = U"、。，！？：；…";

bool isIn(std::u32string_view set, char32_t code) { return set.find(code) != set.npos; }
bool isHiragana(char32_t code) { return code >= U'ぁ' && code <= U'ゖ'; }
bool isKana(char32_t code) { return isHiragana(code) || (code >= U'ァ' && code <= U'ヺ'); }
bool isKanji(char32_t code) { return code >= 0x3400 && code <= 0x9fff; }
bool isWide(char32_t code) {
    return (code >= 0x3000 && code <= 0x9fff) || (code >= 0xff00 && code <= 0xffef);
}

}  // namespace

// Rates the gap between `before` and `here`; the prohibitions must come first. In Japanese, a word
// is assumed to begin where hiragana gives way to another script: る|人 is between words, 食|べ is
// inside one. The prefixes お and ご belong to the kanji behind them, so はお茶 can be split before お
// but is InWord before 茶.
LineBreaker::Gap LineBreaker::gapInScript(char32_t before, char32_t here, char32_t after,
                                          bool isJapanese) {
    if (!isWide(before) && !isWide(here)) return Gap::None;
    if (isIn(CLOSING, here) || isIn(CLINGING, here) || isIn(OPENING, before)) return Gap::None;
    if (isIn(PAUSES, before)) return Gap::AfterClause;
    // Without any kana in the text, each remaining gap counts as a word boundary.
    if (!isJapanese || isIn(CLOSING, before)) return Gap::BetweenWords;
    const auto isPrefix = [](char32_t sign, char32_t next) {
        return isIn(U"おご", sign) && isKanji(next);
    };
    const bool beginsWord = isHiragana(before) && !isPrefix(before, here) &&
                            (!isHiragana(here) || isPrefix(here, after));
    return beginsWord ? Gap::BetweenWords : Gap::InWord;
}

LineBreaker::LineBreaker(std::string_view text, std::vector<float> starts)
    : starts_(std::move(starts)) {
    const std::vector<Utf8Character> all = charactersOf(text);
    const bool isJapanese = std::ranges::any_of(all, isKana, &Utf8Character::code);
    for (std::size_t i = 0; i < all.size(); ++i) {
        const char32_t code = all[i].code;
        const std::size_t at = all[i].bytes.data() - text.data();
        const char32_t before = i > 0 ? all[i - 1].code : U'\n';
        if (code == U'\n') {
            breaks_.push_back({at, at + 1, Gap::Forced});
        } else if (code == U' ') {
            // The break covers the whole run of spaces: for "a  b" the line ends at 1 and the next
            // starts at 3. Further spaces of the run add no break, and neither do spaces that
            // begin or end a line of the source text.
            const std::size_t next = text.find_first_not_of(' ', at);
            if (!isIn(U" \n", before) && next != text.npos && text[next] != '\n') {
                breaks_.push_back({at, next, Gap::BetweenWords});
            }
        } else if (before != U' ' && before != U'\n') {
            const char32_t after = i + 1 < all.size() ? all[i + 1].code : 0;
            const Gap gap = gapInScript(before, code, after, isJapanese);
            if (gap != Gap::None) breaks_.push_back({at, at, gap});
        }
    }
    // This last break stops the loop in `lastBreakOfLine` and gives even an empty text one line.
    breaks_.push_back({text.size(), text.size(), Gap::Forced});
}

std::size_t LineBreaker::lastBreakOfLine(std::size_t first, std::size_t from, float width) const {
    std::optional<std::size_t> betweenWords;
    for (std::size_t i = first;; ++i) {
        if (width > 0 && widthOf(from, breaks_[i].end) > width) {
            // Prefers the last break between words, then the last one inside a word. If not even
            // the first break fits, it is used anyway and the line is too wide. A width of 0 means
            // no limit.
            return betweenWords.value_or(i > first ? i - 1 : i);
        }
        if (breaks_[i].gap == Gap::Forced) return i;
        if (breaks_[i].gap != Gap::InWord) betweenWords = i;
    }
}

std::vector<LineBreaker::Line> LineBreaker::lines(float width) const {
    std::vector<Line> lines;
    std::size_t lineStart = 0;
    std::size_t firstBreak = 0;
    while (firstBreak < breaks_.size()) {
        const std::size_t last = lastBreakOfLine(firstBreak, lineStart, width);
        const auto [lineEnd, nextStart, gap] = breaks_[last];
        lines.push_back({lineStart, lineEnd, widthOf(lineStart, lineEnd), gap == Gap::InWord});
        lineStart = nextStart;
        firstBreak = last + 1;
    }
    return lines;
}

std::vector<LineBreaker::Line> LineBreaker::evenLines(float width) const {
    LineBreaker byClauses = *this;
    std::erase_if(byClauses.breaks_,
                  [](const Break& place) { return place.gap < Gap::AfterClause; });
    const std::vector<Line> clauses = byClauses.lines(width);
    // Ending only at clauses must neither cost an extra line nor leave one that is too wide.
    const bool canEndAtClauses =
        clauses.size() == lines(width).size() &&
        std::ranges::all_of(clauses, [width](const Line& line) { return line.width <= width; });
    return canEndAtClauses ? byClauses.narrowest(width) : narrowest(width);
}

std::vector<LineBreaker::Line> LineBreaker::narrowest(float width) const {
    // The lines must be at least as wide as the widest word, because no word is cut just to make
    // lines even.
    float widestWord = 0;
    std::size_t wordStart = 0;
    for (const Break& possible : breaks_) {
        if (possible.gap == Gap::InWord) continue;
        // Keeps the maximum so far but caps it at `width`: with words of 80 and 350 and a width of
        // 300, it becomes 80, then 300.
        widestWord = std::clamp(widthOf(wordStart, possible.end), widestWord, width);
        wordStart = possible.next;
    }
    float tooNarrow = widestWord;
    const std::size_t count = lines(width).size();
    // `width` only shrinks to values that need no more than `count` lines, so the result is valid
    // after any step. Ten halvings narrow a range of 200 to about 0.2.
    for (int halving = 0; halving < 10; ++halving) {
        const float middle = (tooNarrow + width) / 2;
        if (lines(middle).size() > count) {
            tooNarrow = middle;
        } else {
            width = middle;
        }
    }
    return lines(width);
}

}  // namespace ravel
