/*
 * Tests a road with chests that is closed for a long time, opens for an hour and then starts
 * again, while a wheel moves the player along it. Time passes only when a test advances the
 * calendar, and the road notices this in check, which the fixture calls through timeLeft. The
 * later tests load records into a game directly to see how the road continues.
 */
#include "engine/Record.h"
#include "model/cards/CardManager.h"
#include "model/minigames/ChestRoad.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

struct Road : testing::Test {
    // This is more than a query: check also opens, closes and resets the road. A test therefore
    // has to call it after moving the clock, before it looks at the position.
    std::optional<Seconds> timeLeft() {
        const auto end = game.chestRoad.check(game.notifications);
        return end ? std::optional(*end - game.data.getTime()) : std::nullopt;
    }
    /// Waits until the road opens.
    void open() {
        game.calendar.advance(closedTime);
        ASSERT_EQ(timeLeft(), HOUR);
    }
    TempFolder documents;
    TestGame game{testPlatform(documents.path)};
    const Seconds closedTime =
        Record::load(game.folders.data + "/quests/chestRoad.json").get<int>("DAY_GAME_TIME");
};

TEST_F(Road, OpensForAnHourAndStartsAgainEachTime) {
    EXPECT_EQ(timeLeft(), std::nullopt);
    open();
    game.chestRoad.walk(9);
    game.calendar.advance(HOUR - 1);
    EXPECT_EQ(timeLeft(), 1);
    EXPECT_EQ(game.chestRoad.position(), 9);
    // One second was left, so the road closed 10 seconds ago. The closed time counts from that
    // moment and not from this check, hence the 10 seconds less in the notification.
    game.calendar.advance(11);
    EXPECT_EQ(timeLeft(), std::nullopt);
    EXPECT_EQ(game.chestRoad.position(), 0);
    EXPECT_EQ(game.notifications.notificationsData().at("DAY_GAME").time,
              game.calendar.now() + closedTime - 10);
    // This stops one second before the opening.
    game.calendar.advance(closedTime - 11);
    EXPECT_EQ(timeLeft(), std::nullopt);
    game.calendar.advance(1);
    EXPECT_EQ(timeLeft(), HOUR);

    game.chestRoad.walk(9);
    // Nobody looked while the road closed and became due again. It still opens for a full hour,
    // counted from the check.
    game.calendar.advance(HOUR + closedTime + 1);
    EXPECT_EQ(timeLeft(), HOUR) << "the next opening is due already";
    EXPECT_EQ(game.chestRoad.position(), 0);
}

TEST_F(Road, OpensEvenIfTheClockWasSetBack) {
    // The waiting time starts afresh after the jump. Otherwise open would have to wait another
    // 1000 days.
    game.calendar.advance(-1000 * DAY);
    EXPECT_EQ(timeLeft(), std::nullopt);
    open();
    game.calendar.advance(-1000 * DAY);
    EXPECT_EQ(timeLeft(), HOUR);
}

TEST_F(Road, OpensSoonForSavesWithoutIt) {
    Json record = game.saves.getDataToSave();
    // With its data set to null the road opens after 300 seconds and doesn't wait for closedTime.
    record["save"]["dayGame"] = nullptr;
    ASSERT_TRUE(game.saves.loadThisData(record));
    EXPECT_EQ(timeLeft(), std::nullopt);
    game.calendar.advance(300);
    EXPECT_EQ(timeLeft(), HOUR);
}

TEST_F(Road, ASpinMovesAndGivesAllChestsThatItReachesAtOnce) {
    open();
    const ChestRoad& road = game.chestRoad;
    EXPECT_EQ(spinPrice(game, 1), 0);
    std::size_t won = 0;
    for (int spins = 0; road.position() < road.length(); ++spins) {
        const int before = road.position();
        const std::size_t cards = game.cards.cards().size();
        const int saves = valueOr(game.saves.getDataToSave(), "saveNumber", 0);
        // The 3 multiplies the steps, so a segment of 2 moves the player by 6.
        const WheelSpin spin = spinWheel(game, 3);
        EXPECT_EQ(game.saves.getDataToSave().at("saveNumber"), saves + 1);
        EXPECT_EQ(spin.steps, 3 * road.wheel.segments.at(spin.segment));
        EXPECT_EQ(road.position(), before + spin.steps);
        std::size_t granted = 0;
        for (const auto& [place, inside] : spin.won) {
            // Chests at or before the old position were given by earlier spins.
            EXPECT_GT(road.chests[place].steps, before);
            EXPECT_EQ(inside.size(), road.chests[place].contents.cards.size());
            granted += inside.size();
        }
        EXPECT_EQ(game.cards.cards().size(), cards + granted);
        won += spin.won.size();
        EXPECT_EQ(spinPrice(game, 50), 50 * road.wheel.SPIN_COST);
        // Ends the test if the wheel doesn't bring the player to the end.
        ASSERT_LT(spins, 20);
    }
    EXPECT_EQ(won, road.chests.size()) << "each chest once";
    TestGame later;
    ASSERT_TRUE(later.saves.loadThisData(game.saves.getDataToSave()));
    EXPECT_EQ(later.chestRoad.position(), road.position());
}

}  // namespace
}  // namespace ravel
