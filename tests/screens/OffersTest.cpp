/*
 * Follows timed offers from the map to the purchase. An offer opens by itself once the map has
 * been shown and its animations have ended, then stays as a sign, may come back as a last chance,
 * and ends when it is bought or given up. The fixture plays the map's part through events, and its
 * store leaves a payment open until the test answers, so answers can come late or twice. A second
 * game on the same folder, started without closing the first, shows what had been saved by then.
 */
#include <filesystem>

#include "engine/Record.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/map/LevelsManager.h"
#include "model/shop/CloudSales.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/shop/BuyNoAdsMenu.h"
#include "screens/shop/MapOffers.h"
#include "screens/shop/OfferWindow.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/OfferTimes.h"
#include "support/Shows.h"
#include "support/SlowStore.h"
#include "support/TestGame.h"
#include "ui/Attention.h"
#include "ui/Dialogs.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

/// These tests need no map, since the signs of offers are added and removed by events.
struct OffersOnMap : testing::Test {
    OffersOnMap() {
        game.saves.init();
        Observer& news = game.observer;
        news.addEventListener(game.scope, ADD_MAP_OFFER, [this](const MapNotice& notice) {
            // notice.back opens the offer again, so calling an entry of signs does what a tap on
            // the sign would do.
            signs[notice.name] = notice.back;
        });
        news.addEventListener(game.scope, REMOVE_MAP_OFFER,
                              [this](const std::string& name) { signs.erase(name); });
        news.addEventListener(game.scope, SALE_ENDED,
                              [this](const std::string& name) { ended.push_back(name); });
        showOffersOnMap(game);
        game.levels.addLevel("level5")->progress = 3;
    }
    Platform platform() {
        Platform platform = testPlatform(documents.path);
        platform.providers.store = &store;
        return platform;
    }
    void showMap() {
        // Ends what the last visit to the map had started and forgets its signs, so whatever is in
        // signs afterwards was added by this visit. MAP_SHOWED has to come before
        // MAP_ANIMATIONS_ENDED, and the frames after both give an offer time to open.
        game.screenScope.clear();
        signs.clear();
        game.observer.dispatchEvent(MAP_SHOWED);
        game.observer.dispatchEvent(MAP_ANIMATIONS_ENDED);
        game.run(75);
    }
    bool isOfferOpen() { return game.stage.find("offer") != nullptr; }
    void leave() {
        pressBack(game);
        game.run(30);
    }
    void tapBuy(int taps) {
        const Ref<Node> button = game.stage.find("buy");
        ASSERT_TRUE(button);
        // No frame runs between the taps, which makes two of them the quickest double tap
        // possible.
        for (; taps > 0; --taps) game.tap(button->localToContent({}));
    }

    // The order of these three matters: platform() uses the folder and the store to build the
    // game, so both must exist before it and are destroyed after it.
    TempFolder documents;
    SlowStore store;
    TestGame game{platform()};
    std::map<std::string, Callback> signs;
    std::vector<std::string> ended;
    const std::string first = "com.tavrune.hsg_hero2_1";
};

TEST_F(OffersOnMap, OneOpensByItselfOnceAndThenStaysAsASign) {
    showMap();
    EXPECT_TRUE(isOfferOpen());
    EXPECT_TRUE(signs.empty());
    leave();
    EXPECT_EQ(signs.count(first), 1);
    EXPECT_TRUE(ended.empty());
    showMap();
    EXPECT_FALSE(isOfferOpen());
    signs.at(first)();
    game.run(30);
    EXPECT_TRUE(isOfferOpen());
    game.observer.dispatchEvent(STORY_SHOWED);
    game.run(30);
    EXPECT_FALSE(isOfferOpen());
    game.heroes.addHeroByName("Hero2");
    game.observer.dispatchEvent(BUY_HERO, "Hero2");
    EXPECT_TRUE(signs.empty());
}

TEST_F(OffersOnMap, TheLastChanceWaitsUntilNoOtherWindowIsOpenAndIsDroppedOnceItsHeroHasJoined) {
    showMap();
    leave();
    // The longest length among the offers is enough for whichever one is running, so its normal
    // time is over.
    game.calendar.advance(longest(game, "length"));
    for (const bool hasJoined : {false, true}) {
        game.screenScope.clear();
        const auto notice = game.stage.add<InfoMenu>(game, "", "?");
        game.observer.dispatchEvent(MAP_SHOWED);
        game.run(75);
        EXPECT_FALSE(isOfferOpen());
        // The last chance is already waiting behind the notice when the hero joins, so it has to
        // be checked again as the notice closes.
        if (hasJoined) game.heroes.addHeroByName("Hero2");
        notice->close();
        game.run(30);
        EXPECT_EQ(isOfferOpen(), !hasJoined);
    }
}

/// ShowCardsMenu opens its window only after the first card has turned over. Offers must already
/// wait before that.
TEST_F(OffersOnMap, NoneOpensOverCardsThatComeFlyingIn) {
    game.observer.dispatchEvent(MAP_SHOWED);
    const auto cards = game.stage.add<ShowCardsMenu>(game, std::vector<CardRecord>{Card{"Knight"}});
    game.observer.dispatchEvent(MAP_ANIMATIONS_ENDED);
    game.run(75);
    EXPECT_FALSE(isOfferOpen());
    EXPECT_FALSE(cards->isRemoved());
}

TEST_F(OffersOnMap, TheOneThatRemovesAdsWaitsForTheEndOfALesson) {
    game.data.data["IT_1_TEST"] = "TEST_B";  // else the test group is random
    game.levels.addLevel("level3")->progress = 1;
    for (const bool hasLesson : {true, false}) {
        // The token stands for a running lesson and lives until the end of the pass. An empty one
        // holds nothing back, so the second offer opens at once.
        const Token lesson = hasLesson ? keepAttention(game) : Token();
        game.scope.start(offerNoAds(game));
        EXPECT_NE(isWindowOpen(game), hasLesson);
    }
}

TEST_F(OffersOnMap, ACheapHeroIsPointedOutOnlyWithoutGemsAndEnergyIsNotShown) {
    OfferShow show = showOf(game, *game.timedOffers.getSaleData("com.tavrune.hsd_hero4_3"), 0);
    for (const bool hasGems : {true, false}) {
        show.offer.cards = {"ArmorMageRed", "E10", hasGems ? "G10" : "S10"};
        EXPECT_EQ(contentsOf(show.offer, game.cardTypes).piles.size(), 1U);
        const auto window = game.stage.add<OfferWindow>(game, show);
        EXPECT_NE(shows(*window, game.texts.getText("omg_sale")), hasGems);
        window->removeSelf();
    }
}

TEST_F(OffersOnMap, ItsHeroJoinsAtTheLevelThatTheHeroRoomWouldShowByNow) {
    game.heroes.addHeroByName("Hero2");
    const auto raiseTo = [this](int level) {
        while (game.heroes.getHeroLevel("Hero2") < level) game.heroes.giveHeroStars("Hero2", 1);
    };
    raiseTo(6);
    game.heroes.rememberLevel("Hero3");  // the player has looked at the hero there
    raiseTo(8);
    // Hero3 was remembered when Hero2 had level 6, Hero4 was not. Both have to join at 8, so the
    // remembered level must not hold Hero3 back.
    for (const auto& [hero, item] : {std::pair{"Hero3", "com.tavrune.hsg_hero3_1"},
                                     std::pair{"Hero4", "com.tavrune.hsg_hero4_1"}}) {
        const TimedOffer& offer = *game.timedOffers.getSaleData(item);
        game.stage.add<OfferWindow>(game, showOf(game, offer, 0));
        game.run(60);
        tapBuy(1);
        store.pay(Payment::Paid);
        EXPECT_EQ(game.heroes.getHeroLevel(hero), 8) << hero;
        game.stage.removeChildren();
    }
}

TEST_F(OffersOnMap, OneThatHasOpenedDoesNotOpenAgainEvenIfTheGameIsKilled) {
    showMap();
    ASSERT_TRUE(isOfferOpen());
    // Two seconds of frames leave time for saving. The first game is not closed, just as if it had
    // been killed.
    game.run(2 * FRAMES_PER_SECOND);
    TestGame later(platform());
    later.saves.init();
    EXPECT_TRUE(later.timedOffers.isBlocked(*later.timedOffers.getSaleData(first)));
}

TEST_F(OffersOnMap, APaidOneIsGivenOnceHoweverLateAndTheLineGoesOn) {
    const Seconds rest = std::max(longest(game, "firstWait"), longest(game, "heroWait"));
    for (const bool isLastChance : {false, true}) {
        showMap();
        if (isLastChance) {
            game.calendar.advance(longest(game, "length"));
            showMap();
        }
        const auto shown = game.timedOffers.check();
        ASSERT_EQ(shown.size(), 1);
        const TimedOffer& offer = *shown[0].offer;
        const int gems = game.data.gems();
        tapBuy(2);
        game.observer.dispatchEvent(STORY_SHOWED);  // closes the window meanwhile
        game.run(30);
        EXPECT_EQ(game.data.gems(), gems);
        // Copied so that the same answer can be given twice, even if the store's own callback
        // changes meanwhile. The second one must not add anything.
        const Answer<Payment> answer = store.pay;
        answer(Payment::Paid);
        answer(Payment::Paid);
        game.run(2);

        TestGame next{testPlatform(documents.path)};
        next.saves.init();
        EXPECT_EQ(next.data.gems(), gems + contentsOf(offer, game.cardTypes).gems);
        EXPECT_EQ(std::ranges::count(next.data.items(), offer.item), 1);
        EXPECT_TRUE(next.timedOffers.check().empty());
        // The new game has its own clock. If it stood at 100, the old one at 500 and rest were 60,
        // it would advance by 461 to 561, one second past the wait.
        next.calendar.advance(game.data.getTime() - next.data.getTime() + rest + 1);
        EXPECT_EQ(next.timedOffers.check().size(), 1);
        game.stage.removeChildren();
        game.calendar.advance(rest + 1);
    }
}

TEST_F(OffersOnMap, ALastChanceEndsWhenItIsClosed) {
    showMap();
    leave();
    game.calendar.advance(longest(game, "length"));
    showMap();
    EXPECT_TRUE(isOfferOpen());
    leave();
    EXPECT_EQ(ended, std::vector{first});
    EXPECT_TRUE(signs.empty());
    showMap();
    EXPECT_FALSE(isOfferOpen());
}

TEST_F(OffersOnMap, AServersSaleIsSoldOnceHoweverLateAndCannotNameAFile) {
    CloudSale sale{{.item = "hat", .cards = {"G100", "Elf"}}, "../../save1", "7", "Hats"};
    sale.image = "http://127.0.0.1/hat.png";
    const std::filesystem::path path = imagePath(game, sale);
    EXPECT_EQ(path.parent_path(), std::filesystem::path(documents.path) / "sales");
    // The name in the sale would lead out of the folder, so the file name has to consist of digits
    // alone and lie directly in sales.
    EXPECT_EQ(path.filename().string().find_first_not_of("0123456789"), std::string::npos);

    game.cloudSales.addThisSales(Record::parse(R"({"name": "../../save1", "item": "hat",
        "time": 1780318800, "text": "Hats", "cards": ["G100", "Elf"]})"));
    showMap();
    leave();
    signs.at("../../save1")();
    game.run(30);
    const int gems = game.data.gems();
    awaitLatePayments(game);
    tapBuy(1);
    // Leaves the purchase undecided. The offer's window is closed before the final answer, which
    // then reaches the player through awaitLatePayments.
    store.pay(Payment::Waiting);
    game.run(30);
    leave();  // closes the notice that the payment may take a while
    leave();
    EXPECT_FALSE(isOfferOpen());
    EXPECT_TRUE(signs.contains("../../save1"));
    int gemsWhenTold = 0;
    game.analytics.sent.connect(game.scope, [&](std::string_view event, const Facts&) {
        // Notes the balance at the moment of the report. It starts at 0, so a report that never
        // comes fails the check as well.
        if (event == DataSender::LIVE_OPS_BUY) gemsWhenTold = game.data.gems();
    });
    store.pay(Payment::Paid);
    EXPECT_EQ(game.data.gems(), gems + 100);
    EXPECT_EQ(gemsWhenTold, game.data.gems())
        << "a purchase is only reported after the player has got it";
    EXPECT_FALSE(signs.contains("../../save1"));
    showMap();
    EXPECT_FALSE(signs.contains("../../save1"));
}

TEST_F(OffersOnMap, AnEventBeginsASaleOnceAndOnlyWhileSalesAreOffered) {
    {
        // Event sales are offered as long as this scope lives. It ends with the block, so level6
        // below begins nothing and the sign of starterkit1 remains the only one.
        Scope visit(game.scope);
        offerEventSales(game, visit);
        game.observer.dispatchEvent(MAP_LEVEL_ADDED, "level4");
        // Read from disk before a single frame has run, so the sale must be saved as soon as the
        // event arrives.
        TestGame restarted{testPlatform(documents.path)};
        restarted.saves.init();
        EXPECT_EQ(restarted.eventSales.check().size(), 1U) << "even if the game is killed now";
        game.run(30);
        EXPECT_TRUE(isOfferOpen());
        leave();
        EXPECT_EQ(signs.count("starterkit1"), 1);
        game.observer.dispatchEvent(MAP_LEVEL_ADDED, "level4");
        EXPECT_FALSE(isOfferOpen());
    }
    game.observer.dispatchEvent(MAP_LEVEL_ADDED, "level6");
    game.run(30);
    EXPECT_FALSE(isOfferOpen());
    EXPECT_EQ(signs.size(), 1);
}

}  // namespace
}  // namespace ravel
