// Tests of windows that pay something, with impatient players who tap twice, press the back key and
// leave early.
#include "engine/Device.h"
#include "model/Costs.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/map/BridgeMenu.h"
#include "screens/shop/AdsWheel.h"
#include "screens/shop/ShareMenu.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/Films.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// Members are built in the order they are declared, so `films` exists before the platform made
// from it goes into `game`, and it is destroyed after the game.
struct PopUps : testing::Test {
    PopUps() { game.saves.init(); }

    Films films;
    TestGame game{platformWith(films)};
};

TEST_F(PopUps, TheWheelPaysOnceAndReportsItWhenItHasClosed) {
    const int gems = game.data.gems();
    int won = 0;
    const auto wheel = game.stage.add<AdsWheel>(game, [&won](int prize) { won += prize; });
    for (int i = 0; i < 100; ++i) {
        game.run(1);
        game.tap(SCREEN_CENTRE);
        pressBack(game);
    }
    EXPECT_EQ(game.data.gems(), gems) << "the wheel isn't at full speed yet";
    game.run(60);
    // The first tap that counts pays at once, and the other rounds must not pay again. All 200
    // frames pass before the callback runs, so `won` is still 0 after the loop.
    for (int i = 0; i < 200; ++i) {
        game.tap(SCREEN_CENTRE);
        pressBack(game);
        game.run(1);
    }
    EXPECT_EQ(won, 0);
    game.run(300);
    EXPECT_TRUE(wheel->isRemoved());
    EXPECT_GT(won, 0);
    EXPECT_EQ(game.data.gems(), gems + won);
}

TEST_F(PopUps, AWheelThatIsRemovedEarlyHasPaid) {
    const int gems = game.data.gems();
    const auto wheel = game.stage.add<AdsWheel>(game);
    // 160 frames are the 100 + 60 that the test above lets pass before a tap counts. No frame runs
    // between the tap and the removal, so the gems must be there already and can't wait for the
    // end of the spin.
    game.run(160);
    game.tap(SCREEN_CENTRE);
    wheel->removeSelf();
    EXPECT_GT(game.data.gems(), gems);
}

TEST_F(PopUps, SharingPaysOnceIfThePlayerReturnsToTheOpenWindow) {
    const int gems = game.data.gems();
    const auto early = game.stage.add<ShareMenu>(game);
    game.run(30);
    game.tapOn("share");
    early->close();
    // The window was closed after the share, so the player's return brings nothing, and the next
    // window must not inherit that share.
    game.device.resumed.emit();
    game.run(30);
    EXPECT_EQ(game.data.gems(), gems);

    game.stage.add<ShareMenu>(game);
    game.run(30);
    game.device.resumed.emit();
    EXPECT_EQ(game.data.gems(), gems) << "nothing was shared";
    for (int i = 0; i < 2; ++i) game.tapOn("share");
    for (int i = 0; i < 3; ++i) game.device.resumed.emit();
    EXPECT_EQ(game.data.gems(), gems + 100);
}

TEST_F(PopUps, APortalIsPaidForOnceAndNotAtAllOnceItsWaitIsOver) {
    NodeRecord& record = *game.levels.addLevel("bridge1_2");
    const NodeData& portal = game.levels.getLevelDataFile(record.name);
    game.observer.dispatchEvent(ADD_GEM, 100);
    const int gems = game.data.gems(), price = getCrystalsByTime(game.costs, HOUR);
    int answers = 0, opened = 0;
    const auto show = [&](Seconds wait = HOUR) {
        record.time = game.data.getTime() + wait;
        game.stage.add<BridgeMenu>(game, portal, [&](bool isReady) {
            ++answers;
            opened += isReady ? 1 : 0;
        });
        game.run(30);
    };
    show();
    // The place is kept because the window leaves once it is paid for, and the later taps must hit
    // the spot where its button was.
    const Vec2 pay = game.stage.find("pay")->localToContent({});
    game.tapOn("pay");
    for (int i = 0; i < 3; ++i) {
        pressBack(game);
        game.tap(pay);
    }
    EXPECT_EQ(game.data.gems(), gems - price);
    EXPECT_EQ(record.time, game.data.getTime());
    game.run(30);
    show();
    game.calendar.advance(HOUR);
    game.run(60);
    EXPECT_EQ(opened, 2);
    show();
    pressBack(game);
    game.run(30);
    EXPECT_EQ(opened, 2);
    show(0);
    EXPECT_EQ(opened, 3);
    EXPECT_EQ(game.data.gems(), gems - price);
    // Four windows give four answers: paid, waited out, left by the back key, and opened with no
    // wait. All but the third report a ready portal, so `opened` ends at 3 with a single price
    // paid.
    EXPECT_EQ(answers, 4);
}

TEST_F(PopUps, ThreeFilmsInARowShortenAPortalsWaitAndTheLastOneOpensIt) {
    NodeRecord& record = *game.levels.addLevel("bridge1_2");
    NodeData portal = game.levels.getLevelDataFile(record.name);
    std::get<node::Lock>(portal.settings).time = DAY;
    const Seconds film = MINUTE * game.costs.ADS_SKIP_TIME;
    const Seconds end = game.data.getTime() + 3 * film + 5 * MINUTE;
    record.time = end;
    int opened = 0;
    const auto show = [&] {
        game.stage.add<BridgeMenu>(game, portal, [&](bool isReady) { opened += isReady ? 1 : 0; });
        game.run(30);
    };
    show();
    for (int i = 0; i < 3; ++i) {
        const Vec2 place = game.stage.find("film")->localToContent({});
        // The second tap must not press the new button that is there by then.
        for (int taps = 0; taps < 2; ++taps) game.tap(place);
        game.run(20);
    }
    EXPECT_EQ(record.time, end - 3 * film);
    EXPECT_FALSE(game.stage.find("film"));
    pressBack(game);
    game.run(30);
    EXPECT_EQ(opened, 0);
    // After three films 5 minutes remain and no film is offered. A minute later the reopened
    // window has the button again, and one film must cover the last 4 minutes at once, since no
    // frame runs before the check.
    game.calendar.advance(MINUTE);
    show();
    game.tapOn("film");
    EXPECT_EQ(opened, 1);
}

}  // namespace
}  // namespace ravel
