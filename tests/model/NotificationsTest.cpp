/*
 * Checks which alarms the notifications leave on the device. Alarms takes the place of its
 * notifier and keeps each alarm as a delay from TEST_TIME, so the numbers don't change when the
 * calendar advances.
 */
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Delays = std::multiset<Seconds>;

// The platform gets a pointer to this object, so it must be declared before the game that uses it.
struct Alarms final : Notifier {
    void schedule(Seconds time, const std::string&) override { delays.insert(time - TEST_TIME); }
    void cancelAll() override { delays.clear(); }

    Platform platform(const std::string& documents = {}) {
        Platform platform = testPlatform(documents);
        platform.providers.notifier = this;
        return platform;
    }

    Delays delays;
};

TEST(Notifications, AKeyHasOneAlarmThatCanBeMovedAndRemoved) {
    Alarms alarms;
    TestGame game(alarms.platform());
    game.notifications.update("bridge", "notification_bridge", 100);
    game.notifications.update("mine", "notification_mind", 200);
    game.notifications.update("bridge", "notification_bridge", 50);
    EXPECT_EQ(alarms.delays, (Delays{50, 200}));
    game.notifications.remove("mine");
    EXPECT_EQ(alarms.delays, Delays{50});
}

// Of the alarms set before switching off, 100 has passed by 150 and 300 was removed, so only 200
// returns. "late" was requested while they were off and is not made up for.
TEST(Notifications, NothingReachesTheDeviceWhileTheyAreOff) {
    Alarms alarms;
    TestGame game(alarms.platform());
    for (const Seconds delay : {100, 200, 300}) {
        game.notifications.update(std::to_string(delay), "notification_bridge", delay);
    }
    game.notifications.setOn(false);
    game.notifications.update("late", "notification_bridge", 400);
    game.notifications.remove("300");
    EXPECT_EQ(alarms.delays, Delays{});

    game.calendar.advance(150);
    game.notifications.setOn(true);
    EXPECT_EQ(alarms.delays, Delays{200});
}

TEST(Notifications, ARestartMovesTheRemindersAndKeepsOtherAlarms) {
    const TempFolder documents;
    const Seconds odd = 250 * DAY + 13 * HOUR + 7 * MINUTE + 59;
    {
        TestGame game(testPlatform(documents.path));
        game.notifications.init();
        game.notifications.update("forge", "notification_forge", odd);
        game.notifications.update("DAY_GAME", "notifcation_day_game_ready", DAY);
        // The second game reads this save from the same folder.
        game.saves.save();
    }
    Alarms alarms;
    TestGame game(alarms.platform(documents.path));
    game.calendar.advance(1);
    // Loads the saved alarms, which notifications.init then needs.
    game.saves.init();
    game.notifications.init();
    // The reminders are due 47, 71 and 167 hours after the second start, which is one second
    // later. "forge" keeps its time, and the delay of DAY is gone.
    EXPECT_EQ(alarms.delays, (Delays{169'201, 255'601, 601'201, odd}));

    game.saves.resetData();
    EXPECT_EQ(alarms.delays, Delays{});
}

TEST(Notifications, LoadingAnotherSaveReplacesTheAlarms) {
    Alarms alarms;
    TestGame game(alarms.platform());
    game.notifications.update("forge", "notification_forge", 100);
    // Taken before "bridge" is added, so loading it must cancel that alarm.
    const Json record = game.saves.getDataToSave();
    game.notifications.update("bridge", "notification_bridge", 200);
    ASSERT_TRUE(game.saves.loadThisData(record));
    EXPECT_EQ(alarms.delays, Delays{100});
}

}  // namespace
}  // namespace ravel
