/*
 * Checks how text is broken into lines, fitted into a room and drawn from glyph pages. The line
 * tests need no font: they give LineBreaker made-up character positions and compare the lines as
 * one string. The Texts tests measure with a shipped font instead, so they mostly check limits and
 * not exact sizes.
 */
#include "engine/LineBreaker.h"
#include "engine/Text.h"
#include "support/Folders.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

constexpr bool EVEN = true;

/// Breaks `text` into lines, each followed by "|", as if every character were 1 wide.
std::string brokenIntoLines(std::string_view text, float width, bool inEvenLines = false) {
    std::vector<float> starts;
    float x = 0;
    for (const char byte : text) {
        const bool continuesCharacter = (byte & 0xc0) == 0x80;
        // The breaker gets a position for each byte and one for the end. Bytes that continue a
        // UTF-8 character get the position after it: "éa" gives 0, 1, 1, 2.
        starts.push_back(x);
        if (!continuesCharacter) ++x;
    }
    starts.push_back(x);
    const LineBreaker breaker(text, starts);
    std::string result;
    for (const auto& line : inEvenLines ? breaker.evenLines(width) : breaker.lines(width)) {
        result += std::string(text.substr(line.from, line.to - line.from)) + "|";
    }
    return result;
}

// Width 0 sets no limit, and a word wider than the line stays whole. Some breaks come early to
// keep characters together: at width 4, "了" moves down with its "！", which may not begin a line,
// and "250" isn't split after "25" although that would fit.
TEST(Lines, BreakWhereTheirScriptAllows) {
    const struct {
        const char* text;
        float width;
        const char* lines;
    } cases[]{
        {"", 5, "|"},
        {"one two  three", 7, "one two|three|"},
        {"one two\n\nthree", 0, "one two||three|"},
        {"a Turmverteidigung b", 5, "a|Turmverteidigung|b|"},
        {"ah oui\u00a0!", 6, "ah|oui\u00a0!|"},
        {"兽人来了快跑", 4, "兽人来了|快跑|"},
        {"兽人来了！快跑", 4, "兽人来|了！快跑|"},
        {"他说了“快跑”", 4, "他说了|“快跑”|"},
        {"得到250金币", 4, "得到|250金|币|"},
        {"騎士は村を守る", 6, "騎士は村を|守る|"},
        {"ほら、あれだ", 5, "ほら、|あれだ|"},
        {"これはお城だ", 5, "これは|お城だ|"},
        {"あのスーパーショット", 5, "あの|スーパー|ショット|"},
        {"\x80\xff a", 2, "\x80\xff|a|"},
    };
    for (const auto& [text, width, lines] : cases) EXPECT_EQ(brokenIntoLines(text, width), lines);
}

// Even lines still respect words and clauses. The Chinese sentence has 15 characters: at width 12
// it breaks after the comma into 5 and 10, though 8 and 7 would be more even. At width 9 the 10 no
// longer fit, so it becomes 8 and 7.
TEST(Lines, AreMadeEvenWithoutCuttingWords) {
    EXPECT_EQ(brokenIntoLines("we all go to it", 12), "we all go to|it|");
    EXPECT_EQ(brokenIntoLines("we all go to it", 12, EVEN), "we all|go to it|");
    EXPECT_EQ(brokenIntoLines("ありがとうね村長", 7, EVEN), "ありがとうね|村長|");
    EXPECT_EQ(brokenIntoLines("没有网络，请检查连接是否正常。", 12, EVEN),
              "没有网络，|请检查连接是否正常。|");
    EXPECT_EQ(brokenIntoLines("没有网络，请检查连接是否正常。", 9, EVEN),
              "没有网络，请检查|连接是否正常。|");
}

struct Texts : TestStage {
    // Must stand before the style, whose initializer takes a font from it.
    Fonts fonts{log, shippedFolders().assets};
    TextStyle style{.font = &fonts.get("Body.ttf"), .size = 30};
};

TEST_F(Texts, WrapAndShrinkIntoTheirRoomBeforeTheyAreDrawn) {
    const std::string words = "The orcs are coming over the bridge";
    const Text wrapped(words, style.wrapped(200));
    EXPECT_EQ(wrapped.fittedSize(), 30);
    EXPECT_GT(wrapped.lineCount(), 2);
    EXPECT_LE(wrapped.bounds().width(), 200);

    const Text fitted(words, style.wrapped(200).fitted(200, 60));
    EXPECT_EQ(fitted.lineCount(), 2);
    // The lower limit makes sure that the text shrinks no further than it needs to.
    EXPECT_THAT(fitted.bounds().height(), testing::AllOf(testing::Gt(50), testing::Le(60)));
}

TEST_F(Texts, ReportCharactersThatTheFontLacks) {
    EXPECT_FALSE(Text("Орки\nкричат", style).hasMissingGlyphs());
    EXPECT_TRUE(Text("Orcs 兽", style).hasMissingGlyphs());
}

TEST_F(Texts, UseAnotherFontIfTheirsIsMissing) {
    // The error is logged only once, however often the font is asked for.
    for (int i = 0; i < 2; ++i) style.font = &fonts.get("Nothing.ttf");
    EXPECT_FALSE(Text("Orcs", style).hasMissingGlyphs());
    EXPECT_EQ(log.errorCount(), 1);
}

TEST_F(Texts, DoNotFillTheMemoryWithGlyphs) {
    // picture() may go beyond the limit, which ends this loop; it is update() that drops the
    // pages. The single page at the end holds the letter drawn afterwards, as the glyph that is
    // too large adds none.
    for (unsigned glyph = 1; fonts.pageCount() <= Fonts::MOST_PAGES; ++glyph) {
        style.font->picture(glyph, 600, 0);
    }
    fonts.update();
    const unsigned letter = style.font->shape("A").glyphs[0].index;
    EXPECT_NE(style.font->picture(letter, 600, 0).page, nullptr);
    EXPECT_EQ(style.font->picture(letter, 2000, 0).page, nullptr)
        << "the glyph is larger than a page";
    EXPECT_EQ(fonts.pageCount(), 1);
}

}  // namespace
}  // namespace ravel
