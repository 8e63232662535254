// An experienced player finds offers on the map, closes one and buys another, and gets help in his
// next battle.
#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "engine/Record.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "model/shop/CloudSales.h"
#include "model/shop/HeroOffersManager.h"
#include "screens/shop/MapOffers.h"
#include "services/events/MapEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

// Drives one continuous session, in which each step builds on the progress, purchases and calendar
// left by the step before. The steps reach offers through the stage: a window is the node "offer",
// and its sign on the map is "offer " plus an item or a name. Closing waits until the window has
// left, so that the next wait for "offer" can't be satisfied by the old one. Purchases are checked
// against game data read before and after.
void closeOffer(Tour& tour) {
    tour.pressBack();
    tour.waitFor("the offer closes", [&] { return !tour.game().stage.find("offer"); });
}

// An offer of `line` must be on sale at this moment, because the search result is dereferenced
// directly. The caller gets a reference to the offer, not a copy.
const TimedOffer& runningOffer(Game& game, OfferLine line) {
    const auto& offers = game.timedOffers.offers();
    return *std::ranges::find_if(offers, [&](const TimedOffer& offer) {
        return offer.line == line && game.timedOffers.isOnSale(offer);
    });
}

void meetBothLines(Tour& tour) {
    Game& game = tour.game();
    // The progress is written before the map is shown, so that the map already finds it when it
    // looks for offers.
    for (const char* place : {"level5", "island2"}) game.levels.addLevel(place)->progress = 3;
    tour.show(MENU_COMIX_MAP);
    tour.waitFor("offer");
    tour.picture("a-hero", ms(2500));
    closeOffer(tour);
    tour.picture("signs", ms(1500));
}

void buyTower(Tour& tour) {
    Game& game = tour.game();
    const TimedOffer& offer = runningOffer(game, OfferLine::Towers);
    const std::size_t cards = game.cards.getMyCards().size();
    tour.tap("offer " + offer.item);
    tour.waitFor("offer");
    tour.picture("a-tower", ms(2000));
    tour.tap("chest");
    tour.picture("its-chest", ms(1000));
    tour.buyForMoney("buy");
    tour.wait(ms(1600));
    tour.pictureWithoutTextCheck("what-he-got");
    // The reference is read again after the purchase, so this relies on the bought offer staying
    // in the list of timed offers.
    tour.expect(game.data.isBuyed(offer.item), "the tower's cards are paid for");
    tour.expect(game.cards.getMyCards().size() > cards, "the player has the cards");
    tour.pressBack();
    tour.wait(ms(1000));
    tour.expect(!game.stage.find("offer " + offer.item), "the offer is sold only once");
}

void buyHeroAtLast(Tour& tour) {
    Game& game = tour.game();
    // Looked up before the calendar jumps, because runningOffer() accepts only what is on sale at
    // the time of the call.
    const TimedOffer& offer = runningOffer(game, OfferLine::Heroes);
    game.calendar.advance(Tour::PAST_ANY_OFFER);
    tour.show(MENU_COMIX_MAP);
    tour.waitFor("offer");
    tour.picture("last-chance", ms(2500));
    tour.buyForMoney("buy");
    tour.wait(ms(1600));
    tour.expect(game.heroes.isMyHero(offer.owner), "the hero has joined");
    tour.pressBack();
    tour.wait(ms(1000));
    game.calendar.advance(2 * DAY);
    tour.show(MENU_COMIX_MAP);
    tour.waitFor("offer");
    tour.picture("for-a-hero", ms(2000));
    closeOffer(tour);
}

void meetSales(Tour& tour) {
    Game& game = tour.game();
    // The time is computed from the game's clock and added to the parsed record, since a number
    // fixed in the text would not follow that clock.
    game.cloudSales.addThisSales(
        Record::parse(R"({"name": "tour", "item": "com.tavrune.boosterpack5",
            "text": "A Sale From Afar", "heros": ["Hero3", "Hero5", "Hero6"], "sale": 0.3,
            "cards": ["Ninja", "Ninja", "Ufo", "G1000"], "hero": "Hero5"})")
            .with("time", static_cast<double>(game.data.getTime() + DAY)));
    tour.show(MENU_COMIX_MAP);
    // An offer for another tower opens by itself first, because the player hasn't seen it yet.
    tour.waitFor("offer");
    closeOffer(tour);
    // The record's name, "tour", gives the sign its name.
    tour.tap("offer tour");
    tour.waitFor("offer");
    tour.picture("from-a-server", ms(2500));
    closeOffer(tour);
    // Closing the window without buying leaves the sign on the map, unlike the bought tower's
    // sign, which must be gone.
    tour.waitFor("offer tour");

    Scope visit(game.screenScope);
    // This must run before the event below is sent, or nothing would react to it. The scope is
    // local, so the visit ends with this function.
    offerEventSales(game, visit);
    game.observer.dispatchEvent(MAP_LEVEL_ADDED, "level4");
    tour.waitFor("offer");
    tour.picture("after-an-event", ms(2000));
    closeOffer(tour);
}

void callForHelp(Tour& tour) {
    tour.start("level6");
    tour.waitFor("wave 1");
    GameEngine& battle = tour.battle();
    battle.addMoney(200);
    tour.chooseAtTower(0, "Ninja");
    tour.tap("timeContriller/Play");
    tour.wait(ms(500));
    // Starts the orc 19 points before the end of the road: on a road of 100 points, at index 81.
    // The size is unsigned, so the road needs at least 19 points.
    GameUnit& orc = putOnRoad(battle, SMALL_ORC, battle.way.getWay(1).size() - 19);
    orc.speed.setBase(0.1);
    tour.waitFor("help");
    tour.picture("help-is-near", ms(1000));
    const std::size_t units = battle.manArray().size();
    tour.tap("help");
    // Other units may appear while the battle runs on, so the count is a lower bound: from 4
    // units, 7 or more will do.
    tour.expect(battle.manArray().size() >= units + 3, "three come to help");
    tour.picture("help-has-come", ms(1500));

    Tower& tower = *battle.towerArray()[0];
    const int level = tower.card()->currentLevel;
    // With no money left, the level gained below can't be one that the player has paid for.
    battle.setMoney(0);
    tower.menu().addAdsIcon(900);
    tour.picture("a-film-for-a-tower", ms(500));
    tour.tap("film for a tower");
    tour.waitFor("the ad raises the tower",
                 [&] { return tower.card()->currentLevel == level + 1; });
}

void offers(Tour& tour) {
    tour.startAtMap();
    meetBothLines(tour);
    buyTower(tour);
    buyHeroAtLast(tour);
    meetSales(tour);
    callForHelp(tour);
}

const TourChapter CHAPTER{"offers", offers};

}  // namespace
}  // namespace ravel::chapters
