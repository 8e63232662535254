/*
 * Checks the player's energy, the game clock, the pay type and the named countdowns. The tests
 * drive them by events, by running frames and by moving the test calendar, which stands for the
 * device's clock. Saves matter too: a reset starts a new player, and a second game on the same
 * folder continues the first one's countdowns.
 */
#include "services/constants/UnitType.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(GameData, EnergyHasACapAndListenersSeeTheNewTotal) {
    TestGame game;
    std::vector<int> seen;
    game.observer.addEventListener(game.scope, ADD_ENERGY,
                                   [&](int) { seen.push_back(game.data.energy()); });
    // Energy starts at 50, which is also the cap: 50 - 5 = 45, and 45 + 10 stops at 50. The
    // listener reads the total, so the amount must be applied before it runs.
    for (const int amount : {-5, 10}) game.observer.dispatchEvent(ADD_ENERGY, amount);
    EXPECT_EQ(seen, (std::vector{45, 50}));
}

TEST(GameData, WithAServersTimeTheDevicesClockIsIgnored) {
    TestGame game;
    game.calendar.advance(5);
    // The first server time only sets a reference and keeps the 5 seconds gained so far. The day
    // added to the device is ignored, and two seconds of frames give 5 + 2 = 7.
    game.data.setServerTime(1000);
    game.calendar.advance(DAY);
    game.run(2 * FRAMES_PER_SECOND);
    EXPECT_EQ(game.data.getTime(), TEST_TIME + 7);

    // The server has moved on by 1100 - 1000 = 100 seconds, which include the two already played.
    // So the clock shows 5 + 100, plus one second of frames: 106.
    game.data.setServerTime(1100);
    game.run(FRAMES_PER_SECOND);
    EXPECT_EQ(game.data.getTime(), TEST_TIME + 106);
}

TEST(GameData, PurchasesAndPausesChangeThePlayersPayType) {
    using enum PayType;
    struct Visit {
        int daysLater;
        const char* price;  // null: the player only opens the map
        PayType then;
    };
    // A purchase of 18 makes a whale at once, and so does a sum of 50.99, but not 49.99. After 14
    // days a purchase no longer counts. Seven days without one turn a payer into a lost one, and
    // his next purchase restores the former type whatever its price: 1 brings back the whale, 99
    // only the dolphin.
    const std::vector<Visit> LIVES[]{
        {{0, "18", WHALE}, {13, "1", WHALE}, {1, "1", DOLPHIN}},
        {{0, "17.99", DOLPHIN}, {0, "32", DOLPHIN}, {0, "1", WHALE}},
        {{0, "1", DOLPHIN}, {0, "1", MINNOWS}, {0, "99", MINNOWS}, {9, nullptr, MINNOWS}},
        {{0, "20", WHALE}, {6, nullptr, WHALE}, {1, nullptr, WHALE_LOST}, {30, "1", WHALE}},
        {{9, nullptr, NON_PAYER},
         {0, "5", DOLPHIN},
         {7, nullptr, DOLPHIN_LOST},
         {0, "99", DOLPHIN}},
    };
    TestGame game;
    // Products are named by their price here, so the table needs no shop data.
    game.data.priceOf = [](std::string_view product) { return std::stod(std::string(product)); };
    for (const std::vector<Visit>& life : LIVES) {
        game.saves.resetData();
        for (const Visit& visit : life) {
            game.calendar.advance(visit.daysLater * DAY);
            if (visit.price) {
                game.data.updatePayTypeByItem(visit.price);
            } else {
                game.data.checkPayType();
            }
            EXPECT_EQ(nameOf(game.data.getPayType()), nameOf(visit.then))
                << "life " << &life - LIVES << ", visit " << &visit - life.data();
        }
    }
}

TEST(Timers, ACountdownRunsWhileTheGameIsClosedAndEndsForGood) {
    const TempFolder documents;
    TestGame first(testPlatform(documents.path));
    first.timers.start("bridge", HOUR);
    first.timers.start("forge", DAY);
    first.saves.save();

    TestGame game(testPlatform(documents.path));
    // Time passes before the save is loaded, as if the game had been closed for that long.
    game.calendar.advance(HOUR - 1);
    game.saves.init();
    EXPECT_EQ(game.timers.get("bridge", HOUR), 1);
    game.calendar.advance(1);
    EXPECT_EQ(game.timers.get("bridge", HOUR), 0);
    // Setting the clock back must not revive a countdown that has ended. The other one is still
    // running and gets its full day back.
    game.calendar.advance(-HOUR);
    EXPECT_EQ(game.timers.get("bridge", HOUR), 0);

    EXPECT_EQ(game.timers.get("forge", DAY), DAY);
    game.saves.resetData();
    EXPECT_EQ(game.timers.get("forge", DAY), 0);
}

}  // namespace
}  // namespace ravel
