/*
 * Buys sets of equipment and heroes through a store that answers when the test tells it to, or
 * with gems when the store is closed. Between the order and its payment the tests leave the room,
 * try to order again or switch to another set. They then check that what was paid for arrives
 * once, that it is no longer offered, and that a tap doesn't order something the player never
 * touched.
 */
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/SetsManager.h"
#include "model/map/LevelsManager.h"
#include "model/shop/Orders.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/heroes/BuyHeroMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/SlowStore.h"
#include "support/TestGame.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

struct SetsForSale : testing::Test {
    Platform platform() {
        Platform platform = testPlatform(documents.path);
        platform.providers.store = &store;
        return platform;
    }
    // The frames run before the taps, not after them, so callers see the state right after the
    // last tap. The held reference keeps the button alive for a second tap even if the first one
    // removes it.
    void tapOn(const char* name, int taps = 1) {
        game.run(60);
        const Ref<Node> button = game.stage.find(name);
        ASSERT_TRUE(button) << name;
        for (; taps > 0; --taps) game.tap(button->localToContent({}));
    }

    // The folder and the store come first because `platform()` uses them while `game` is being
    // built.
    TempFolder documents;
    SlowStore store;
    TestGame game{platform()};
};

TEST_F(SetsForSale, APaidSetIsGivenEvenIfTheRoomWasLeftMeanwhile) {
    game.saves.init();
    game.levels.addLevel("level3")->progress = 1;
    HeroItemsMenu& room = HeroItemsMenu::open(game, "Hero1");
    tapOn("buy");
    EXPECT_TRUE(game.cards.getHeroCardsByName("Hero1").empty());
    room.removeSelf();
    store.pay(Payment::Paid);
    game.run(2);

    // The second game reads the same folder, so it finds the set only if the payment was saved
    // within those 2 frames, without the room that ordered it.
    TestGame next(platform());
    next.saves.init();
    EXPECT_EQ(next.cards.getHeroCardsByName("Hero1").size(), 4);
    EXPECT_EQ(next.heroSets.getSetOffers("Hero1")[0].name, "DarkKnight");
}

TEST_F(SetsForSale, ASetCannotBeOrderedAgainWhileTheStoreChecksThePayment) {
    game.saves.init();
    awaitLatePayments(game);
    game.levels.addLevel("level3")->progress = 1;
    HeroItemsMenu::open(game, "Hero1");
    const auto nextSet = [&] { return game.heroSets.getSetOffers("Hero1")[0].name; };
    const std::string first = nextSet();
    tapOn("buy");
    // The answer is kept aside and the store's own is emptied, so a new order would show as a
    // filled `store.pay`. The kept answer is then used twice, for waiting and for paid.
    const Answer<Payment> bank = store.pay;
    store.pay = nullptr;
    bank(Payment::Waiting);
    tapOn("yes");
    tapOn("buy");
    EXPECT_FALSE(store.pay);

    bank(Payment::Paid);
    EXPECT_NE(nextSet(), first);
    tapOn("yes");
    tapOn("buy");
    ASSERT_TRUE(store.pay) << "the room shows the next set";
    store.pay(Payment::Paid);
    EXPECT_EQ(game.data.items().size(), 2);
}

TEST_F(SetsForSale, AHeroWhoIsPaidForLateIsNoLongerForSale) {
    game.saves.init();
    awaitLatePayments(game);
    // The same offer is ordered first and paid for last. In between, the room and its viewer are
    // opened, and they must notice a purchase they didn't start.
    const SetOffer offer = game.heroSets.getHeroOffers("Hero2").back();
    buyProduct(game, orderOf(game, "Hero2", offer), game.scope, [](const auto&) {});
    store.pay(Payment::Waiting);
    tapOn("yes");
    HeroRoom::open(game, "Hero2");
    tapOn("hire");
    EXPECT_TRUE(game.stage.find("buy Hero2"));
    store.pay(Payment::Paid);
    game.run(60);
    EXPECT_TRUE(game.heroes.isMyHero("Hero2"));
    EXPECT_FALSE(game.stage.find("buy Hero2"));
}

TEST_F(SetsForSale, ATapOrdersNoSetThatHasReplacedTheTouchedOne) {
    game.saves.init();
    game.levels.addLevel("level3")->progress = 1;
    HeroItemsMenu::open(game, "Hero1");
    game.run(60);
    const Vec2 price = game.stage.find("buy")->localToContent({});
    game.stage.touch(Touch::Phase::Began, 0, price);
    // A second finger turns to the next set while the first still rests on the price. Lifting the
    // first must not order, although more than Taps::NOTICE frames have passed, because the touch
    // began on another set.
    game.stage.touch(Touch::Phase::Began, 1, game.stage.find("buttons/right")->localToContent({}));
    game.stage.touch(Touch::Phase::Ended, 1, game.stage.find("buttons/right")->localToContent({}));
    game.run(Taps::NOTICE + 1);
    game.stage.touch(Touch::Phase::Ended, 0, price);
    EXPECT_FALSE(store.pay);
    game.run(20);
    game.tap(price);
    EXPECT_TRUE(store.pay);
}

TEST_F(SetsForSale, TheChoiceIsReportedOnceTheViewerHasClosed) {
    const auto viewer =
        game.stage.add<BuyHeroMenu>(game, "Hero2", game.heroSets.getHeroOffers("Hero2"));
    std::string sold;
    viewer->chosen.connect([&](const SetOffer& offer) {
        sold += offer.name;
        // The report must come after the viewer has left the stage. Two taps that both counted
        // would make `sold` "Hero2Hero2".
        EXPECT_FALSE(game.stage.find("sets"));
    });
    tapOn("buy Hero2", 2);
    EXPECT_EQ(sold, "Hero2");
}

TEST_F(SetsForSale, AHeroIsHiredOnceForGemsAndNeverWithoutThem) {
    store.isOpen = false;
    HeroRoom::open(game, "Hero2");
    // The price is 666: one gem less hires nobody, and the exact sum hires the hero and leaves 0,
    // even with two taps.
    for (const int gems : {665, 666}) {
        game.observer.dispatchEvent(ADD_GEM, gems - game.data.gems());
        tapOn("hire");
        tapOn("buy Hero2", 2);
        EXPECT_EQ(game.heroes.isMyHero("Hero2"), gems == 666);
    }
    EXPECT_EQ(game.data.gems(), 0);
}

}  // namespace
}  // namespace ravel
