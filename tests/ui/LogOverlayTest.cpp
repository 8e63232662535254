/*
 * Checks the log kept in memory and the overlay that shows it: how many lines are kept, and when
 * the overlay opens, lets taps through, closes and reports.
 */
#include "support/TestGame.h"
#include "ui/LogOverlay.h"

namespace ravel {
namespace {

TEST(Debuger, KeepsTheLastLinesOfTheLogWithTheirTimes) {
    for (const bool isTest : {false, true}) {
        Platform platform = testPlatform();
        platform.flags.isTest = isTest;
        TestGame game(platform);
        game.calendar.advance(12);
        for (int line = 1; line <= 200; ++line) game.log.info(std::to_string(line));

        const std::string log = game.debuger.getLog();
        // Of 200 lines, a test build keeps the last 150 (51 to 200) and any other the last 40 (161
        // to 200), each after the calendar's time of 12.
        EXPECT_TRUE(log.starts_with(isTest ? "\n12 51\n" : "\n12 161\n")) << log;
        EXPECT_TRUE(log.ends_with("\n12 200"));
    }
}

TEST(LogOverlay, AnErrorOpensItWithoutBlockingTheGameAndTheCornerClosesAndReportsIt) {
    TestGame game;
    const auto overlay = game.stage.add<LogOverlay>(game);
    int taps = 0;
    game.stage.add<TouchArea>(game.screen.visible())->onTap([&] { ++taps; });
    std::string report;
    overlay->reported.connect([&](const std::string&, const std::string& body) { report = body; });

    game.debuger.showText("all is well");
    EXPECT_FALSE(overlay->isOpen());
    game.debuger.showText("the bridge is out", Debuger::Ink::Red);
    game.run(1);
    game.tap(SCREEN_CENTRE);
    EXPECT_TRUE(overlay->isOpen());
    // The touch area was added later and lay on top, so the overlay has come to the front by
    // itself.
    EXPECT_EQ(game.stage.children().back(), overlay);
    EXPECT_EQ(taps, 1);

    game.tap({50, 50});
    EXPECT_FALSE(overlay->isOpen());
    EXPECT_TRUE(report.ends_with("\n0 all is well\n0 the bridge is out"));
}

}  // namespace
}  // namespace ravel
