/*
 * Builds a small window for each row of a table, with a single mistake in its texts or none, and
 * lets the text checks look at it. The rows write and draw through the helpers of the window, each
 * in a fresh game, so that no language or text carries over. The test then expects exactly one
 * message with the given words, or no message at all. Rows without a fault mostly stand close to a
 * faulty one and show where the checks must keep quiet.
 */
#include "backstage/tour/TextChecks.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "support/TestGame.h"
#include "ui/Scroller.h"
#include "ui/Window.h"

namespace ravel {
namespace {

/// A window in which each case makes one mistake, or none.
struct TestWindow {
    // Must stay the first member: the window and the style below are made from it, in the order of
    // declaration.
    TestGame game;
    Group& body = *game.stage.add<Window>(game, Vec2{600, 400})->body;
    TextStyle style = game.texts.brown(24);

    void write(const std::string& words, Vec2 place = {}) { body.addAt<Text>(place, words, style); }
    void write(const std::string& words, const TextStyle& other) { body.add<Text>(words, other); }
    void draw(Vec2 place) { body.addAt<Image>(place, game.pictures.get("gem")); }
    /// Writes a text, and adds a button to the right of it.
    void writeBesideButton(float gap) {
        const Caption caption;
        // The text ends at x 0 and the button's left edge lies at the gap, as its centre is half
        // its width further. A gap of 3 is a fault and 10 is not.
        write("Soup", style.aligned(Align::Right));
        body.addAt<BtnNew>({gap + caption.width / 2, 0}, game, caption, nullptr);
    }
    // The text runs on below the view, which is what scrolling is for and no fault. Only the width
    // decides: lines wrapped at 400 are cut off by a view 300 wide, those wrapped at 280 fit.
    void scroll(const TextStyle& other) {
        std::string words;
        for (int i = 0; i < 20; ++i) words += "Soup is ready. ";
        body.add<Scroller>(game, Vec2{300, 100}, Axis::Y)
            ->content->addAt<Text>({150, 0}, words, other);
    }
    // Switches the language of the whole game but leaves the member style as it was, made for the
    // former language. One row relies on that to write with a style of another language.
    TextStyle japanese() {
        game.texts.setLanguage("ja");
        return game.texts.brown(24);
    }
};

struct Case {
    const char* fault;  // a part of the expected message; empty if there is no fault
    // A plain function pointer, so a row can't capture anything and has to work through the window
    // it is given.
    void (*make)(TestWindow&);
};

// The order of calls within a row matters, because what is added later lies on top: a picture
// after the text covers it, a picture before the text is run into.
const Case CASES[]{
    {"font lacks", [](TestWindow& s) { s.write("スープ"); }},
    {"another language", [](TestWindow& s) { s.japanese(), s.write("Soup"); }},
    {"is a key", [](TestWindow& s) { s.write("victory"); }},
    {"is a key", [](TestWindow& s) { s.write(s.game.texts.getText("no_such_text")); }},
    {"is a key", [](TestWindow& s) { s.write(s.game.texts.getText("noSuchText")); }},
    {"is a key", [](TestWindow& s) { s.write(s.game.texts.getName("Nobody", "Cards")); }},
    {"", [](TestWindow& s) { s.write(s.game.texts.getText("Notifications")); }},
    {"placeholder", [](TestWindow& s) { s.write(s.game.texts.getText("time_second")); }},
    {"inside a word", [](TestWindow& s) { s.write("トーナメント", s.japanese().wrapped(100)); }},
    {"", [](TestWindow& s) { s.write("今日のスープ", s.japanese().wrapped(100)); }},
    {"had to shrink",
     [](TestWindow& s) { s.write("Soup", s.game.texts.brown(60).fitted(200, 40)); }},
    {"too small", [](TestWindow& s) { s.write("Soup", s.game.texts.brown(12).fitted(200, 12)); }},
    {"too small", [](TestWindow& s) { s.write("Soup"), s.body.setScale(0.3F); }},
    {"cut off",
     [](TestWindow& s) { s.body.add<Container>(Vec2{30, 60})->add<Text>("Soup", s.style); }},
    {"cut off", [](TestWindow& s) { s.scroll(s.style.wrapped(400)); }},
    {"", [](TestWindow& s) { s.scroll(s.style.wrapped(280)); }},
    {"leaves the screen",
     [](TestWindow& s) { s.game.stage.addAt<Text>({500, GH}, "Soup", s.style); }},
    {"leaves its plate", [](TestWindow& s) { s.write("Soup", Vec2{290, 0}); }},
    {"leaves its plate",
     [](TestWindow& s) { s.body.add<Shape>(20.F, WHITE), s.write("Hot soup"); }},
    {"overlaps \"Bread\"", [](TestWindow& s) { s.write("Soup"), s.write("Bread", Vec2{30, 15}); }},
    {"", [](TestWindow& s) { s.write("Soup"), s.write("Bread", Vec2{0, 26}); }},
    {"is covered", [](TestWindow& s) { s.write("Soup"), s.draw({30, 0}); }},
    {"runs into a picture", [](TestWindow& s) { s.draw({30, 0}), s.write("Soup"); }},
    {"touches a button", [](TestWindow& s) { s.writeBesideButton(3); }},
    {"", [](TestWindow& s) { s.writeBesideButton(10); }},
    {"",
     [](TestWindow& s) {
         // The second window hides the word in the first one, and that must not count as covered
         // text.
         s.write("Soup");
         s.game.stage.add<Window>(s.game, Vec2{300, 200})->body->add<Text>("Bread", s.style);
     }},
};

TEST(TextChecks, FindEachKindOfFaultAndNothingElse) {
    for (const Case& each : CASES) {
        // The distance from the start of the table is the number of the row, which tells apart
        // rows that expect the same words.
        SCOPED_TRACE("case " + std::to_string(&each - CASES) + ": " + each.fault);
        TestWindow sheet;
        each.make(sheet);
        sheet.game.run(20);
        std::vector<std::string> faults = textFaults(sheet.game, sheet.game.stage);
        // Typefaces are only looked at if the texts have no fault, so one mistake isn't reported
        // by both checks.
        if (faults.empty()) faults = foreignTypefaces(sheet.game, sheet.game.stage);
        // Exactly one: a second message for the same mistake fails the row too.
        EXPECT_EQ(faults.size(), *each.fault ? 1U : 0U) << testing::PrintToString(faults);
        // An empty string is found in every message, so for rows without a fault only the count
        // above can fail.
        for (const std::string& fault : faults)
            EXPECT_NE(fault.find(each.fault), fault.npos) << fault;
    }
}

}  // namespace
}  // namespace ravel
