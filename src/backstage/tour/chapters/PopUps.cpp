// Windows that nothing in the game opens yet, such as the gem wheel and the room of the tower on
// the map.
#include "backstage/PracticeWall.h"
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "engine/Device.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/shop/NoAdsOffer.h"
#include "screens/map/BridgeMenu.h"
#include "screens/shop/AdsWheel.h"
#include "screens/shop/BuyNoAdsMenu.h"
#include "screens/shop/OfferWallButton.h"
#include "screens/shop/ShareMenu.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

// Puts windows on the stage by hand, or prepares the data that leads to them, and then uses them
// as a player would. The chapter first writes progress and gems into the game, saves, and starts
// again at the map, so that the map is built from the prepared save. The steps share one purse of
// gems, so each compares the amount just before and after its own payment.
void spinWheel(Tour& tour) {
    Game& game = tour.game();
    const int gems = game.data.gems();
    int won = 0;
    // The callback writes to a local variable, so this function has to outlast the wheel. The wait
    // for its removal sees to that.
    const auto wheel = game.stage.add<AdsWheel>(game, [&won](int prize) { won = prize; });
    tour.wait(ms(600));
    tour.pictureWithoutTextCheck("wheel-waits");
    tour.wait(ms(4500));
    tour.pictureWithoutTextCheck("wheel-spins");
    tour.tap("stop");
    // From the first shot to the last, the film spans 23 * 9 = 207 frames.
    tour.film("wheel-stops", {.centre = [] { return SCREEN_CENTRE; },
                              .size = {640, 700},
                              .shots = 24,
                              .framesApart = 9});
    tour.waitFor("the wheel leaves", [&] { return wheel->isRemoved(); }, ms(15'000));
    // A prize above zero proves that the callback has run. Without that half, a wheel that pays
    // nothing would pass, as `won` would still be 0 and the gems unchanged.
    tour.expect(won > 0 && game.data.gems() == gems + won,
                "the wheel has paid the prize that it showed");
}

void openPortalEarly(Tour& tour) {
    Game& game = tour.game();
    NodeRecord& record = *game.levels.getLevelData("bridge1_2");
    // The record belongs to the game, so this changes what the menu counts down to. It has to
    // happen before the menu is added.
    record.time = game.data.getTime() + 2 * HOUR - 60;
    const NodeData& portal = game.levels.getLevelDataFile(record.name);
    bool isReady = false;
    game.stage.add<BridgeMenu>(game, portal, [&isReady](bool isOver) { isReady = isOver; });
    tour.picture("portal", ms(1500));
    tour.tap("film");
    tour.wait(ms(7000));
    tour.picture("portal-nearer");
    tour.tap("pay");
    // There is no wait after the tap, so the callback has to report the open portal during the tap
    // itself.
    tour.expect(isReady, "gems open the portal");
    tour.wait(ms(1000));
}

void climbTower(Tour& tour) {
    tour.lookAt("tower1");
    tour.picture("tower-on-map");
    tour.tap("tower1");
    tour.picture("tower", ms(2000));
    tour.tap("startLong");
    tour.waitForScreen();
    tour.tap("start");
    // A battle can exist while the screens are still switching. Both conditions must hold before
    // the battle is decided below.
    tour.waitFor("the battle is shown",
                 [&] { return tour.app().battle() && !tour.app().menus.isSwitching(); });
    tour.battle().decide(true);
    tour.waitFor("continueBig", ms(40'000));
    tour.picture("tower-won", ms(1500));
    tour.tap("continueBig");
    tour.waitForScreen();

    LevelsManager& levels = tour.game().levels;
    for (const char* floor : {"towerLevel2", "towerLevel3"}) {
        // These floors are marked as won instead of being played. Each needs its own record before
        // its successors are added.
        levels.addLevel(floor, "tower1")->progress = 2;
        levels.addSuccessors(floor);
    }
    // The next start reads the save, so floors that are not saved here would be missing from the
    // map.
    tour.game().saves.save();
    tour.startAtMap();
    tour.lookAt("tower1");
    tour.picture("tower-waits");
    tour.tap("tower1");
    tour.picture("tower-ladder", ms(2000));
    tour.tap("open");
    tour.picture("tower-top", ms(1500));
    tour.pressBack();
    tour.wait(ms(1000));
}

void acceptOffers(Tour& tour) {
    Game& game = tour.game();
    // Must be set before the offer's task starts on the next line.
    game.data.data["IT_1_TEST"] = "TEST_B";
    game.screenScope.start(offerNoAds(game));
    tour.waitFor("buy", ms(30'000));
    tour.picture("no-films", ms(2000));
    // The expected total is fixed before the purchase: 300 gems and an offer of 200 make 500.
    const int gems = game.data.gems() + noAdsOffer(game).gems;
    tour.buyForMoney("buy");
    tour.wait(ms(1500));
    tour.expect(game.data.gems() == gems, "the offer against ads also pays gems");

    game.stage.add<ShareMenu>(game);
    tour.picture("share", ms(1200));
    tour.tap("share");
    tour.wait(ms(1000));
    // Signals the return to the game, as after a visit to another app. The reward for sharing is
    // checked after it.
    game.device.resumed.emit();
    tour.picture("share-rewarded", ms(5000));
    tour.expect(game.data.hasSeen("SHARE_BUTTON_DONE"), "the player is rewarded for sharing");
}

void useOfferWall(Tour& tour) {
    tour.goOnline();
    tour.startAtMap();
    Game& game = tour.game();
    PracticeWall service(game);
    OfferWall wall(game, service);
    const auto button = game.stage.addAt<OfferWallButton>({GW / 2, 200}, game, wall);
    tour.waitFor("offer wall");
    tour.picture("offer-wall");
    const int gems = game.data.gems();
    tour.tap("offer wall");
    tour.waitFor("coins become gems", [&] { return game.data.gems() == gems + 10; });
    tour.pictureWithoutTextCheck("offer-wall-pays");
    // The wall and its service are local, but the stage lives on, so the button must leave the
    // stage before they are destroyed.
    button->removeSelf();
}

void popUps(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    for (const char* place : {"level2", "level3", "level4", "bridge1_2", "tower1"})
        game.levels.addLevel(place)->progress = 0;
    // The first loop has created the records for level2 and level3 that this one raises from 0 to
    // 3. level4, the bridge and the tower stay at 0.
    for (const char* level : {"level1", "level2", "level3"})
        game.levels.getLevelData(level)->progress = 3;
    // Gives the player gems to spend, for example to open the portal.
    game.observer.dispatchEvent(ADD_GEM, 500);
    game.saves.save();
    tour.startAtMap();
    spinWheel(tour);
    openPortalEarly(tour);
    climbTower(tour);
    acceptOffers(tour);
    useOfferWall(tour);
}

const TourChapter CHAPTER{"pop-ups", popUps};

}  // namespace
}  // namespace ravel::chapters
