/*
 * Checks how passes count their days: those ready to be paid, those left, and whether a pass still
 * runs. A test adds a pass, moves the calendar and compares the counts, with lengths taken from
 * the game's data. Days count from the purchase in full periods of 24 hours, and the counts must
 * survive a changed clock, a restart and a damaged save.
 */
#include "model/shop/PassManager.h"
#include "services/constants/NewGame.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(Passes, OnlyWholeDaysWithinThePeriodCount) {
    TestGame game;
    const int days = game.passes.data(PASS_NORMAL).days;
    // Both counts are rounded down. A minute before the second day ends, 1 day is ready and days -
    // 2 are left; a minute after, it is 2 and days - 3. The day in progress is in neither.
    const struct {
        Seconds passed;
        int ready, left;
        bool isEnabled;
    } cases[] = {{0, 0, days, true},
                 {2 * DAY - 60, 1, days - 2, true},
                 {2 * DAY + 60, 2, days - 3, true},
                 {(days - 1) * DAY + HOUR, days - 1, 0, true},
                 {(days + 15) * DAY, days, 0, false},
                 {-3 * DAY, 0, days, true}};
    game.passes.add(PASS_NORMAL);
    for (const auto& [passed, ready, left, isEnabled] : cases) {
        game.calendar.advance(passed);
        EXPECT_EQ(game.passes.getDaysPass(PASS_NORMAL), ready) << passed;
        EXPECT_EQ(game.passes.getDaysLeft(PASS_NORMAL), left) << passed;
        EXPECT_EQ(game.passes.isEnabled(PASS_NORMAL), isEnabled) << passed;
        // Takes the clock back, so that the next case again starts at the purchase.
        game.calendar.advance(-passed);
    }
    EXPECT_FALSE(game.passes.isEnabled(PASS_VIP));
}

TEST(Passes, BuyingAgainLengthensARunningOneAndRestartsAnEndedOne) {
    TestGame game;
    game.passes.add(PASS_NORMAL, 5 * DAY);
    game.passes.add(PASS_VIP, 3 * DAY);
    game.calendar.advance(4 * DAY + 60);
    game.passes.add(PASS_NORMAL);
    game.passes.add(PASS_VIP);
    // The VIP pass had ended after 3 days, so it starts anew with nothing ready. The normal one
    // keeps its 4 days; its 5 + days, less 4 days and a minute, leave the usual number of whole
    // days.
    EXPECT_EQ(game.passes.getReadyDays(), (std::map<std::string, int>{{PASS_NORMAL, 4}}));
    for (const char* pass : {PASS_NORMAL, PASS_VIP})
        EXPECT_EQ(game.passes.getDaysLeft(pass), game.passes.data(pass).days);
}

TEST(Passes, OneBoughtWhileTheClockWasFastPaysFromTheDayOfTheCorrection) {
    TestGame game;
    game.calendar.advance(365 * DAY);
    game.passes.add(PASS_NORMAL);
    // The clock is now one day after the start of the test, and the purchase lies 364 days ahead.
    game.calendar.advance(-364 * DAY);
    const int days = game.passes.data(PASS_NORMAL).days;
    EXPECT_EQ(game.passes.getDaysLeft(PASS_NORMAL), days);
    game.calendar.advance(2 * DAY);
    EXPECT_EQ(game.passes.getDaysPass(PASS_NORMAL), 2);
    game.calendar.advance(400 * DAY);
    EXPECT_EQ(game.passes.getDaysPass(PASS_NORMAL), days)
        << "the pass ends after its usual number of days";
}

TEST(Passes, ADayIsPaidOnceEvenAcrossARestart) {
    const TempFolder documents;
    TestGame before(testPlatform(documents.path));
    before.saves.init();
    before.passes.add(PASS_VIP);
    before.calendar.advance(2 * DAY + 20 * HOUR);
    // No save is called after this, so the payment itself has to reach the folder.
    before.passes.giveThisPass(PASS_VIP);

    TestGame game(testPlatform(documents.path));
    game.calendar.advance(2 * DAY + 20 * HOUR);
    game.saves.init();
    // Pays nothing more, since the two days were paid before the restart.
    game.passes.giveThisPass(PASS_VIP);
    EXPECT_EQ(game.data.gems(), START_GEMS_COUNT + game.passes.getGemsCount(PASS_VIP, 2));
    game.calendar.advance(4 * HOUR);
    // The 4 hours complete the third day since the purchase. Counted from the payment, no day
    // would be ready yet.
    EXPECT_EQ(game.passes.getDaysPass(PASS_VIP), 1);
}

TEST(Passes, ADamagedRecordKeepsItsDaysButPaysForNoneInThePast) {
    TestGame game;
    game.passes.add(PASS_VIP, 5 * DAY);
    Json record = game.saves.getDataToSave();
    // Without this time the game can't know what was paid, so no past day counts as ready.
    record["save"]["passData"][PASS_VIP].erase("getTime");
    ASSERT_TRUE(game.saves.loadThisData(record));
    EXPECT_EQ(game.passes.getDaysPass(PASS_VIP), 0);
    EXPECT_EQ(game.passes.getDaysLeft(PASS_VIP), 5);
}

}  // namespace
}  // namespace ravel
