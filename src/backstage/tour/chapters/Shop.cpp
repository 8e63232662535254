// A player buys one product of each kind for money or gems, and watches an ad.
#include "backstage/tour/Tour.h"
#include "battle/BattleHost.h"
#include "battle/GameEngine.h"
#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelsManager.h"
#include "model/shop/PassManager.h"
#include "model/shop/Purchase.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

void openShop(Tour& tour) {
    tour.tap("SHOP_MENU");
    tour.waitFor("shop");
}

// Both names have to be gone from the stage, so a purchase that still covers the map keeps the
// wait going even after the shop itself has left.
void waitUntilClosed(Tour& tour) {
    const Stage& stage = tour.game().stage;
    tour.waitFor("the shop closes", [&] { return !stage.find("shop") && !stage.find("purchase"); });
}

void closeReveal(Tour& tour) {
    tour.pressBack();
    waitUntilClosed(tour);
}

// Reads the gem count once, before anything is tapped, and compares each later count with it.
// Nothing else may change the gems meanwhile, or the comparisons fail.
void buyGems(Tour& tour) {
    const int gems = tour.game().data.gems();
    openShop(tour);
    tour.picture("passes", ms(1200));
    tour.tap("CATEGORY_GEMS");
    tour.picture("gems", ms(1200));
    tour.tap("free gems");
    tour.picture("film", ms(1000));
    const int gift = tour.game().costs.ADS_GEMS_BONUS;
    // Demands the exact sum, since a payment that comes twice must not pass: with 10 gems and a
    // bonus of 5, the wait ends at 15 and not at 20.
    tour.waitFor("the ad pays", [&] { return tour.game().data.gems() == gems + gift; });
    tour.picture("after-the-film");
    const std::string bundle = "com.tavrune.1gems";
    tour.tap(bundle);
    tour.picture("the-store-asks");
    // The refusal must leave the gems alone. The sum at the end proves it, because a bundle paid
    // out here would be counted on top of the bought one.
    tour.tap("don't buy");
    tour.picture("not-bought", ms(1000));
    tour.buyForMoney(bundle);
    waitUntilClosed(tour);
    const int bought = gemsIn(tour.game(), bundle);
    tour.expect(tour.game().data.gems() == gems + gift + bought, "the player has the gems");
    tour.picture("richer");
}

// Counts the cards before the shop opens and wants more of them after the purchase. A pack that
// brought no new entry to getMyCards() would fail here.
void buyPack(Tour& tour, const std::string& tab, const std::string& goods) {
    Game& game = tour.game();
    const std::size_t cards = game.cards.getMyCards().size();
    openShop(tour);
    tour.tap(tab);
    tour.picture(tab, ms(1200));
    tour.tap("info " + goods);
    tour.picture("inside-" + goods, ms(1000));
    // The tab also decides the currency: goods under "CATEGORY_CARD" cost gems, those of other
    // tabs go through buyForMoney.
    const bool costsGems = tab == "CATEGORY_CARD";
    costsGems ? tour.tap("buy") : tour.buyForMoney("buy");
    tour.wait(ms(1600));
    tour.pictureWithoutTextCheck("reveal-" + goods);
    tour.expect(game.cards.getMyCards().size() > cards, "the player has the cards");
    closeReveal(tour);
}

/// Buys both passes. Texts aren't checked here, because the player's new cards make the forge's
/// sign move on the map behind the shop.
void buyPasses(Tour& tour) {
    Game& game = tour.game();
    openShop(tour);
    tour.buyForMoney("com.tavrune.battlepass_lite");
    // After the lite pass the shop is expected to close without a back press. The pro pass needs
    // one, hence closeReveal below.
    waitUntilClosed(tour);
    openShop(tour);
    tour.wait(ms(1200));
    tour.pictureWithoutTextCheck("one-pass-active");
    tour.buyForMoney("com.tavrune.battlepass_pro");
    tour.wait(ms(1000));
    closeReveal(tour);
    tour.pictureWithoutTextCheck("gems-of-the-pass");
    // A record for "forge2" exists only once the place is open, so non-null is the proof. It is
    // read after the purchase has been closed.
    tour.expect(game.levels.getLevelData("forge2") != nullptr, "the forge opens");
    openShop(tour);
    tour.wait(ms(1200));
    tour.pictureWithoutTextCheck("both-passes-active");
    tour.pressBack();
    waitUntilClosed(tour);
}

void fillEnergy(Tour& tour) {
    Game& game = tour.game();
    // Takes 20 energy away first. With full energy the check at the end would hold even if the
    // payment did nothing.
    game.observer.dispatchEvent(ADD_ENERGY, -20);
    tour.tap("energy");
    tour.picture("energy", ms(1200));
    tour.tap("pay");
    tour.wait(ms(1000));
    tour.expect(game.data.energy() == GameData::MAX_ENERGY, "gems fill it to the brim");
}

/// Opens the gem shop during a battle. In the game, this happens if the player lacks the gems to
/// revive a hero.
void openInBattle(Tour& tour) {
    tour.start("level2");
    tour.waitFor("wave 1");
    tour.battle().host.showGemShop([] {});
    tour.picture("over-a-battle", ms(1500));
}

// The gems come first, since the card pack and the energy are paid with them. The battle comes
// last because openInBattle leaves the map and closes neither the gem shop nor the fight.
void shop(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    tour.winRoad(3);
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    tour.waitFor("SHOP_MENU");
    tour.picture("calls-the-player", ms(3000));
    buyGems(tour);
    buyPack(tour, "CATEGORY_PACKS", "com.tavrune.towerpack_sale");
    buyPack(tour, "CATEGORY_PACKS", "com.tavrune.gems1pack1");
    buyPack(tour, "CATEGORY_CARD", "TYPE_PACK_2");
    buyPasses(tour);
    fillEnergy(tour);
    openInBattle(tour);
}

const TourChapter CHAPTER{"shop", shop};

}  // namespace
}  // namespace ravel::chapters
