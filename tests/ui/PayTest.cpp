/*
 * Tests how the game takes payment: in gems and energy, by rewarded films, and through orders at a
 * store, whose answers come when a test sends them. In the Paying tests the shop hands its closing
 * callback to the fixture, so the test decides what the player owns when the purchase is resumed.
 * The Films tests end an ad long after it was asked for, or not at all. In the Ordering tests one
 * folder and one store outlive several games, so that saved orders and unacknowledged receipts
 * pass from one run to the next. There the game must be started before anything is ordered,
 * answered or found.
 */
#include <filesystem>
#include <nlohmann/json.hpp>

#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/online/CloudSave.h"
#include "model/shop/PassManager.h"
#include "model/shop/Products.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/LateFilms.h"
#include "support/SlowStore.h"
#include "support/TestGame.h"
#include "ui/Ads.h"
#include "ui/BtnNew.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

/// Counts what was granted. It is stored in the game, the only object that a grant knows.
struct Granted {
    int times = 0;
    int gems = 0;  ///< the player's gems at the last grant
};

// Notes the gems at the moment of the grant, which shows whether the price had already been taken.
void grant(Game& game) {
    Granted& all = game.shared<Granted>();
    all = {all.times + 1, game.data.gems()};
}

int granted(Game& game) { return game.shared<Granted>().times; }

// Calling leaveShop plays the player closing the shop, and shown counts how often the buyer was
// told of a success.
struct Paying : testing::Test {
    Paying() {
        game.saves.init();
        // Replaces the door to the shop: nothing opens, the visit is counted, and the callback is
        // kept for the test to call whenever it likes, even twice.
        game.shared<PayDoors>().openShop = [this](Game&, const Callback& onClosed) {
            ++shops;
            leaveShop = onClosed;
        };
    }
    // Pays on behalf of the current buyer, so the optional must hold a scope when this is called.
    void buy(int gems) {
        pay(game, *buyer, Price{.gems = gems}, {Grant(grant), *buyer, [this] { ++shown; }});
    }

    // Declared before the game, which saves into it, and so destroyed after it.
    TempFolder folder;
    TestGame game{testPlatform(folder.path)};
    // Optional so that a test can end the buyer's scope with reset() and open another with
    // emplace().
    std::optional<Scope> buyer{game.scope};
    Callback leaveShop;
    int shops = 0;
    int shown = 0;
    // Read from the game while the fixture is constructed, so it must stay below the game in this
    // class.
    const int gemsBefore = game.data.gems();
};

TEST_F(Paying, GivesFirstThenChargesAndSavesOnce) {
    int saves = 0;
    // The first function of a section runs whenever a save is written, so counting its calls
    // counts the saves.
    game.saves.addSection({[&](nlohmann::json&) { ++saves; }, [](const nlohmann::json&) {}, [] {}});
    buy(gemsBefore);
    EXPECT_EQ(granted(game), 1);
    // The grant still saw all the gems although they are 0 afterwards, so it ran before the
    // charge. A failure between the two would cost the player nothing.
    EXPECT_EQ(game.shared<Granted>().gems, gemsBefore);
    EXPECT_EQ(game.data.gems(), 0);
    EXPECT_EQ(saves, 1);
    EXPECT_EQ(shown, 1);
}

// Two rounds with two taps each open two shops, as the second tap joins the purchase that is under
// way. The first round ends without gems and grants nothing. The second adds 100 and pays
// gemsBefore + 10, which leaves 90.
TEST_F(Paying, WithTooFewGemsThePurchaseFollowsOnceAfterTheShopOrNotAtAll) {
    for (const bool hasBoughtGems : {false, true}) {
        buy(gemsBefore + 10);
        buy(gemsBefore + 10);  // a second tap while the shop opens
        if (hasBoughtGems) game.observer.dispatchEvent(ADD_GEM, 100);
        leaveShop();
        // A shop that reports its closing twice must not buy twice.
        leaveShop();
        EXPECT_EQ(granted(game), hasBoughtGems ? 1 : 0);
    }
    EXPECT_EQ(shops, 2);
    EXPECT_EQ(game.data.gems(), 90);
}

// Follows a chain of two payments: the battle lacks energy, the refill lacks gems, and the shop
// provides them. Leaving the shop resumes the refill, whose own callback then resumes the battle.
TEST_F(Paying, ABattleWithoutEnergyLeadsThroughRefillAndShopAndBeginsOnce) {
    game.observer.dispatchEvent(ADD_ENERGY, -game.data.energy());
    Scope refill(game.scope);
    // Here the refill is itself a purchase. It grants the energy that it was asked for and passes
    // onClosed on as its success callback, which is what brings the battle back.
    game.shared<PayDoors>().openRefill = [&](Game&, int energy, const Callback& onClosed) {
        const auto give = [](Game& game, int energy) {
            game.observer.dispatchEvent(ADD_ENERGY, energy);
        };
        pay(game, refill, Price{.gems = gemsBefore + 10}, {Grant(give, energy), refill, onClosed});
    };
    // The second tap must not begin a second chain, which would open another shop.
    for (int taps = 0; taps < 2; ++taps)
        pay(game, *buyer, Price{.energy = game.costs.START_LEVEL_ENERGY},
            {Grant(grant), *buyer, [this] { ++shown; }});
    EXPECT_EQ(shops, 1);
    // Exactly what the refill lacks: it costs gemsBefore + 10, so nothing is left over at the end.
    game.observer.dispatchEvent(ADD_GEM, 10);
    leaveShop();
    EXPECT_EQ(granted(game), 1);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(game.data.gems() + game.data.energy(), 0);
}

TEST_F(Paying, APurchaseThatIsNoLongerNeededAfterTheShopCostsNothing) {
    bool isNeeded = true;
    // A quote is asked again when the shop is left. An empty optional means that there is nothing
    // left to buy, so neither the charge nor the grant takes place.
    const auto quote = [&]() -> std::optional<Price> {
        return isNeeded ? std::optional(Price{.gems = gemsBefore + 10}) : std::nullopt;
    };
    pay(game, *buyer, Quote(quote), Grant(grant));
    game.observer.dispatchEvent(ADD_GEM, 100);
    isNeeded = false;
    leaveShop();
    EXPECT_EQ(granted(game), 0);
    EXPECT_EQ(game.data.gems(), gemsBefore + 100);
}

// Ending the buyer's scope abandons the purchase: when the shop closes there are gems enough, yet
// none are taken and nothing is granted.
TEST_F(Paying, NothingIsBoughtForAWindowThatHasClosed) {
    buy(gemsBefore + 10);
    buyer.reset();
    game.observer.dispatchEvent(ADD_GEM, 100);
    leaveShop();
    EXPECT_EQ(granted(game), 0);
    EXPECT_EQ(game.data.gems(), gemsBefore + 100);

    // An abandoned purchase doesn't prevent later ones, even if its shop has never reported that it
    // was closed.
    buyer.emplace(game.scope);
    // Too expensive even with the 100 gems added above, so it opens a shop. Replacing the buyer
    // abandons it, and the next purchase opens a shop of its own, the third in all.
    buy(gemsBefore + 200);
    buyer.emplace(game.scope);
    buy(gemsBefore + 200);
    EXPECT_EQ(shops, 3);
    // Drops the callback without calling it, so the last shop stays unreported. The purchase for 1
    // gem must go through all the same.
    leaveShop = nullptr;
    buy(1);
    EXPECT_EQ(granted(game), 1);
}

// The reward belongs to the game and the message to the widget. With the widget's scope ended, an
// earned film still grants, but shown stays 0.
TEST(Films, AWatchedOneIsRewardedOnceHoweverLateItEnds) {
    LateFilms films;
    TestGame game{platformWith(films)};
    for (const AdResult result : {AdResult::Closed, AdResult::Earned}) {
        int shown = 0;
        Scope widget(game.scope);
        watchAd(game, "", {Grant(grant), widget, [&] { ++shown; }});
        widget.end();
        game.run(1000);  // the player has long gone on playing
        films.end(result);
        // The provider may report the same film twice; the second report must add nothing.
        films.end(result);
        EXPECT_EQ(granted(game), result == AdResult::Earned ? 1 : 0);
        EXPECT_EQ(shown, 0);
    }
}

// The first window starts a film that doesn't end, and the second buys the same reward for a gem.
// When the film is earned at last, the price function finds the reward granted and returns
// nothing, so the film gives nothing either.
TEST(Films, ALateOneGivesNothingIfTheRewardWasBoughtMeanwhile) {
    LateFilms films;
    TestGame game{platformWith(films)};
    const auto price = [](Game& game) {
        return granted(game) == 0 ? std::optional(Price{.gems = 1}) : std::nullopt;
    };
    const Toll toll{.titleKey = "skipTask", .price = TollPrice(price)};
    for (const char* button : {"ad", "pay"}) {
        const auto window = game.stage.add<ForCrystalsMenu>(game, toll, Grant(grant));
        game.run(60);
        game.tapOn(button);
        game.run(60);
        window->removeSelf();
        game.run(500);  // long enough for the game to stop waiting for the ad
        // Each pass answers one question and gives it 30 frames to go; the wait is over once no
        // "yes" is on the stage.
        waitFor(game, "the last of its questions", [&] {
            if (!game.stage.find("yes")) return true;
            game.tapOn("yes");
            game.run(30);
            return false;
        });
    }
    EXPECT_EQ(granted(game), 1);
    films.end(AdResult::Earned);
    EXPECT_EQ(granted(game), 1);
}

// While the film is awaited, taps don't reach the area below. After 1000 frames a message has
// replaced the wait, and confirming it makes the game playable again.
TEST(Films, OneThatNeverEndsIsGivenUpWithAMessage) {
    LateFilms films;
    TestGame game{platformWith(films)};
    int taps = 0;
    game.stage.add<TouchArea>()->onTap([&] { ++taps; });
    watchAd(game, "", Grant(grant));
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 0);
    game.run(1000);
    const Ref<Node> sentence = game.stage.find("yes");
    ASSERT_TRUE(sentence);
    // The node's own origin, converted to the coordinates in which the stage takes taps.
    game.tap(sentence->localToContent({}));
    game.run(30);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);
}

// Calling start() plays a launch of the program. What the game held only in memory is gone, while
// the folder and the store, being members of the fixture, keep what they had.
struct Ordering : testing::Test {
    Platform platform() {
        Platform platform = testPlatform(folder.path);
        platform.providers.store = &store;
        platform.logSink = nullptr;  // errors are expected when the disk is full
        return platform;
    }
    // The order matters: the save with its orders is loaded and the listener connected before late
    // payments are awaited, and only then does the store repeat what was not acknowledged. As told
    // is not reset, messages add up over several runs.
    void start() {
        game.reset();
        game.emplace(platform());
        game->saves.init();
        game->orders.news.connect(game->scope, [this](const std::string&) { ++told; });
        awaitLatePayments(*game);
        store.tellAgain();
    }
    // The shop's scope ends on return, so its callback must not run, and the outcome can reach the
    // player only as news. That is what told counts.
    void order() {
        Scope shop(game->scope);  // the player leaves the shop at once
        buyProduct(*game, orderOf(PRODUCT), shop, [](const auto&) { ADD_FAILURE(); });
    }
    /// The store answers the order that it was asked for.
    void answer(Payment payment) {
        // Taken out and cleared before the call, so that store.pay is empty while the game handles
        // the answer, and an order begun in response would not be wiped. Needs an order that is
        // waiting for its answer.
        const Answer<Payment> pay = std::move(store.pay);
        store.pay = nullptr;
        pay(payment);
    }
    // A product that is granted twice is listed twice, so tests compare this number before and
    // after.
    int bought() const { return static_cast<int>(std::ranges::count(game->data.items(), PRODUCT)); }

    static constexpr const char* PRODUCT = "com.tavrune.1gems";
    TempFolder folder;
    SlowStore store;
    std::optional<TestGame> game;
    int told = 0;  ///< how many messages about orders the player got
};

TEST_F(Ordering, GoodsComeOnceIfTheyArePaidForAndElseNever) {
    // Each row lists the answers to a single order and how often its goods must come. A payment
    // still counts after the store has said Stopped or Failed, and a second Paid adds nothing.
    const struct {
        std::vector<Payment> answers;
        int bought;
    } cases[] = {{{Payment::Paid, Payment::Paid}, 1},
                 {{Payment::Stopped, Payment::Stopped}, 0},
                 {{Payment::Stopped, Payment::Paid}, 1},
                 {{Payment::Waiting, Payment::Paid, Payment::Paid}, 1},
                 {{Payment::Failed, Payment::Paid}, 1},
                 {{Payment::Waiting}, 0}};
    start();
    for (const auto& [answers, count] : cases) {
        const int before = bought();
        const int gems = game->data.gems();
        told = 0;
        order();
        // Calls store.pay directly, not through answer(), which would drop the callback after the
        // first answer.
        for (const Payment answer : answers) store.pay(answer);
        EXPECT_EQ(bought() - before, count) << testing::PrintToString(answers.size());
        EXPECT_EQ(game->data.gems() > gems, count > 0);
        EXPECT_EQ(told, count) << "the player hears of it, since he has left the shop";
    }
}

/// Each case is what happens to orders of one product. It is repeated with the program killed
/// at every point.
TEST_F(Ordering, EachPaymentBringsItsGoodsOnceEvenIfTheProgramIsKilled) {
    // The values from Order to Pay index the array below, so both must keep the same order. The
    // entry for Order only fills its place, and Find has none.
    enum Step { Order, Stop, Fail, Wait, Pay, Find };
    constexpr Payment ANSWERS[] = {Payment::Paid, Payment::Stopped, Payment::Failed,
                                   Payment::Waiting, Payment::Paid};
    // In the first case the failed order is paid for after all: its payment is found later,
    // between two orders that are paid for at once.
    const std::vector<Step> cases[] = {{Order, Fail, Order, Pay, Find, Order, Pay},
                                       {Order, Fail, Order, Stop, Find, Find},
                                       {Order, Wait, Find}};
    // After a kill the store no longer holds the callback. A Pay then arrives as a payment that is
    // found later, while Stop, Fail and Wait have nobody to answer and do nothing.
    const auto take = [this](Step step) {
        if (step == Order) return order();
        const bool isStoreWaiting = store.pay != nullptr;
        if (step != Find && isStoreWaiting) return answer(ANSWERS[step]);
        if (step == Find || step == Pay) store.find(PRODUCT);
    };
    for (const std::vector<Step>& steps : cases) {
        // Even numbers kill the program after a step, odd ones before that step is acknowledged.
        for (std::size_t kill = 0; kill < 2 * steps.size(); ++kill) {
            SCOPED_TRACE(testing::PrintToString(steps) + ", killed at " + std::to_string(kill));
            start();
            const int before = bought();
            int payments = 0;
            for (std::size_t i = 0; i < steps.size(); ++i) {
                // For example, kill 4 ends the run after step 2, and kill 5 ends it in the same
                // step with the store deaf to the acknowledgement.
                const bool isKilledHere = kill / 2 == i;
                store.isDeaf = isKilledHere && kill % 2 == 1;
                take(steps[i]);
                if (steps[i] == Pay || steps[i] == Find) ++payments;
                if (isKilledHere) {
                    // The callback dies with the program. The store must hear again before
                    // start(), where it repeats its payments and expects them to be acknowledged.
                    store.pay = nullptr;
                    store.isDeaf = false;
                    start();
                    game->calendar.advance(DAY);  // by then an ordered product is for sale again
                }
                // Checked after every step, so goods must be neither late nor doubled, even right
                // after a restart.
                EXPECT_EQ(bought() - before, payments);
                EXPECT_TRUE(store.receipts.empty());
            }
        }
    }
}

TEST_F(Ordering, APendingOrderKeepsItsProductFromBeingOrderedAgainAlsoAfterARestart) {
    start();
    for (const bool isNextRun : {false, true}) {
        if (isNextRun) start();
        order();
        const bool isStoreAsked = store.pay != nullptr;
        EXPECT_EQ(isStoreAsked, !isNextRun);
        // Dropped without an answer, so the order stays pending and the next check sees only what
        // a new order asks.
        store.pay = nullptr;
        order();
        EXPECT_FALSE(store.pay);
    }
    game->calendar.advance(DAY);
    order();
    EXPECT_TRUE(store.pay) << "after a day it can be ordered again";
}

TEST_F(Ordering, AskingTheStoreCancelsTheTouchesOfOtherFingers) {
    start();
    int taps = 0;
    const Vec2 place{300, 300};
    game->stage.addAt<BtnNew>(place, *game, "buttons/close", [&] { ++taps; });
    game->stage.touch(Touch::Phase::Began, 1, place);
    // The finger rests on the button when the order begins, so lifting it must not count as a
    // click.
    order();
    game->stage.touch(Touch::Phase::Ended, 1, place);
    EXPECT_EQ(taps, 0);
    answer(Payment::Stopped);
}

TEST_F(Ordering, OnAFullDiskNoOrderBeginsAndNoPaymentIsLost) {
    // Moves the save folder away and writes to a file at its path, so the game can't save there
    // until clear() has undone both.
    const auto fill = [this] {
        std::filesystem::rename(folder.path, folder.path + "-away");
        ASSERT_FALSE(writeFile(folder.path, "no folder"));
    };
    const auto clear = [this] {
        std::filesystem::remove(folder.path);
        std::filesystem::rename(folder.path + "-away", folder.path);
    };
    start();
    fill();
    order();
    // An order that can't be recorded must not reach the store: it would be paid for without a
    // trace of what was ordered.
    EXPECT_FALSE(store.pay);
    clear();

    for (const bool isKilled : {false, true}) {
        const int before = bought();
        order();
        ASSERT_TRUE(store.pay);
        fill();
        answer(Payment::Paid);
        EXPECT_EQ(bought(), before + 1);
        // The goods are granted in memory at once, but the payment stays unacknowledged as long as
        // the grant can't be saved.
        EXPECT_FALSE(store.receipts.empty());
        // Ends the game while the disk is still full, so the new run depends on the store
        // repeating the payment. In the other round the old game lives until start().
        if (isKilled) game.reset();
        clear();
        start();
        EXPECT_EQ(bought(), before + 1);
        EXPECT_TRUE(store.receipts.empty());
    }
}

TEST_F(Ordering, AnOrderThatThisVersionCannotGrantIsKeptAndReported) {
    start();
    // One card is known and the other is not. Nothing may be granted in part, so the gems stay as
    // they are and the receipt is kept.
    const goods::Timed gone{{.item = PRODUCT, .cards = {"G100", "DroppedCard"}}};
    ASSERT_TRUE(openOrder(*game, {PRODUCT, gone}));
    const int gems = game->data.gems();
    store.find(PRODUCT);
    start();
    // One message when the payment is found, and one when the restarted game hears of it again.
    EXPECT_EQ(told, 2);
    EXPECT_EQ(game->data.gems(), gems);
    EXPECT_FALSE(store.receipts.empty());
}

TEST_F(Ordering, AHeroWhosePaymentComesLaterHasTheLevelThatTheOfferShowed) {
    const goods::Timed offer{{.item = PRODUCT, .heros = {"Hero3"}}};
    // Adds single stars until the level is reached, so the level must be one that stars can bring
    // about.
    const auto raiseSecond = [this](int level) {
        while (game->heroes.getHeroLevel("Hero2") < level) game->heroes.giveHeroStars("Hero2", 1);
    };
    // The offer showed level 8, and by the time of payment Hero2 has reached 9. A stored level is
    // used but kept between 5 and 10: 1'000'000 becomes 10 and -1 becomes 5. With none stored, the
    // present 9 applies.
    const struct {
        const char* save;
        std::optional<int> stored;
        int level;
    } cases[] = {{"as it was written", 8, 8},
                 {"of an older version, which has stored none: as he would be shown by now", {}, 9},
                 {"changed by hand", 1'000'000, 10},
                 {"changed by hand", -1, 5}};
    for (const auto& [save, stored, level] : cases) {
        SCOPED_TRACE(save);
        start();
        // Starting again loads the heroes of the previous case, so they have to be cleared first.
        game->saves.resetData();
        game->heroes.addHeroByName("Hero2");
        raiseSecond(8);
        game->heroes.rememberLevel("Hero3");
        ASSERT_TRUE(openOrder(*game, {PRODUCT, offer}));
        raiseSecond(9);
        // Edits the order that was just opened, and the save and restart below make the game read
        // the edited level from disk.
        std::map<std::string, int>& levels = game->orders.list.back().levels;
        EXPECT_EQ(levels.at("Hero3"), 8);
        levels.clear();
        if (stored) levels["Hero3"] = *stored;
        game->saves.save();
        start();
        store.find(PRODUCT);
        EXPECT_EQ(game->heroes.getHeroLevel("Hero3"), level);
    }
}

/// The contents of a product may change between two orders.
TEST_F(Ordering, EachPaymentBringsWhatItsOwnOrderContained) {
    start();
    for (const char* gems : {"G100", "G50"})
        ASSERT_TRUE(openOrder(
            *game, {PRODUCT, goods::Cloud{{.item = PRODUCT, .cards = {gems}}, "sale", "1"}}));
    // The newest open order is served first: 50 gems for the first payment, then 100 for the older
    // order, 150 in all.
    const int gemsBefore = game->data.gems();
    store.find(PRODUCT);
    EXPECT_EQ(game->data.gems(), gemsBefore + 50);
    store.find(PRODUCT);
    EXPECT_EQ(game->data.gems(), gemsBefore + 150);
}

/// The game was reinstalled, so its save with the orders is lost.
TEST_F(Ordering, AProductWithFixedContentsIsGrantedOnceWithoutAnOrder) {
    constexpr const char *PASS = "com.tavrune.battlepass_pro", *OFFER = "com.tavrune.hsg_hero2_1";
    // Returns how many receipts are left after a restart. The payment is reported both before and
    // after it, so the checks of the gems also show that it was granted only once.
    const auto receiptsAfter = [this](const char* product) {
        store.isDeaf = true;  // misses the acknowledgement, and so reports the payment again
        store.find(product);
        store.isDeaf = false;
        start();
        return store.receipts.size();
    };
    start();
    const int gems = game->data.gems();
    EXPECT_EQ(receiptsAfter(PRODUCT), 0);
    EXPECT_EQ(game->data.gems(), gems + game->products.product(PRODUCT).gems);
    EXPECT_EQ(receiptsAfter(PASS), 0);
    EXPECT_TRUE(game->passes.isEnabled(PASS_VIP));
    EXPECT_EQ(receiptsAfter(OFFER), 1) << "only the lost order knew the contents of the offer";
    EXPECT_FALSE(game->data.isBuyed(OFFER));

    ASSERT_TRUE(game->saves.selectSlot(2));
    game->saves.save();
    // One receipt is the offer's from above, the other is new. With a second slot saved, the game
    // can't tell whose payment it is and grants nothing.
    EXPECT_EQ(receiptsAfter("com.tavrune.2gems"), 2) << "either slot may have ordered it";
}

/// Older versions deleted an order when it was granted, and recorded its product until the
/// store was told.
TEST_F(Ordering, APaymentThatAnOlderVersionHasGrantedIsOnlyAcknowledged) {
    const auto open =
        nlohmann::json::parse(R"([{"item": "com.tavrune.1gems", "kind": "product"}])");
    for (const bool isOrderedAgain : {false, true}) {
        start();
        // The product is recorded as granted. Without an open order its payment is only
        // acknowledged; with one, the payment belongs to the new order and brings its goods.
        nlohmann::json save{{"grantedOrders", {PRODUCT}}};
        save["orders"] = isOrderedAgain ? open : nlohmann::json::array();
        ASSERT_TRUE(game->saves.loadThisData({{"save", save}}));
        const int before = bought();
        store.find(PRODUCT);
        EXPECT_EQ(bought() - before, isOrderedAgain ? 1 : 0);
        EXPECT_TRUE(store.receipts.empty());
    }
}

TEST_F(Ordering, AnOrderWaitsForItsOwnSaveSlot) {
    start();
    order();
    ASSERT_TRUE(game->saves.selectSlot(2));
    // The order was made in the first slot, and bought() looks at the slot in use. So it stays 0
    // until that slot is selected again, which grants the goods without another report from the
    // store.
    answer(Payment::Paid);
    EXPECT_EQ(bought(), 0);
    ASSERT_TRUE(game->saves.selectSlot(1));
    EXPECT_EQ(bought(), 1);
    EXPECT_TRUE(store.receipts.empty());

    nlohmann::json tablet = game->saves.getDataToSave();
    tablet["saveNumber"] = 1000;
    // Restores a save that knows of no orders. A payment found afterwards must still bring the
    // product.
    tablet["save"].erase("orders");
    ASSERT_EQ(restoreSave(*game, tablet.dump()), Restoring::Done);
    store.find(PRODUCT);
    EXPECT_EQ(bought(), 2);
}

TEST_F(Ordering, AHeroWhomThePlayerHasGotOtherwiseIsReplacedByGems) {
    start();
    ASSERT_TRUE(openOrder(*game, {PRODUCT, goods::Hero{"Hero2", "Spike"}}));
    game->heroes.addHeroByName("Hero2");
    const int gems = game->data.gems();
    store.find(PRODUCT);
    // He came by another way between the order and its payment, so 666 gems take his place.
    EXPECT_EQ(game->data.gems(), gems + 666);
    EXPECT_EQ(game->cards.getHeroCardsByName("Hero2").size(), 4);
}

/// All versions of the game store orders in this format.
TEST_F(Ordering, OrdersOfAllKindsAreReadAndWrittenUnchanged) {
    // What the game can't interpret must survive loading and saving too: an unknown kind with
    // fields of other types, and an entry that isn't even an object. The hero order without levels
    // must not gain any.
    const auto stored = nlohmann::json::parse(R"([
        {"item": "a", "kind": "product", "contents": {}},
        {"item": "b", "kind": "noAds", "contents": {"gems": ["100"]}},
        {"item": "c", "kind": "set", "contents": {"hero": ["Hero1"], "set": ["Knight"]}},
        {"item": "d", "kind": "hero", "contents": {"hero": ["Hero2"], "set": ["Spike"]}},
        {"item": "d", "kind": "hero", "contents": {"hero": ["Hero3"], "set": ["Spike"]},
         "levels": {"Hero3": 8}},
        {"item": "e", "kind": "timedOffer",
         "contents": {"heroes": [], "cards": ["Elf", "G50"], "decks": ["RARE_1", "RARE_1", "EPIC_1"]}},
        {"item": "f", "kind": "cloudSale",
         "contents": {"heroes": ["Hero3"], "cards": [], "name": ["sale"], "id": ["7"]}},
        {"item": "g", "kind": "eventSale", "contents": {"heroes": [], "cards": ["Elf"], "name": ["x"]}},
        {"item": "h", "kind": "of another version", "gift": true,
         "contents": {"gems": 500, "hero": "Hero7"}},
        "neither"])");
    start();
    ASSERT_TRUE(game->saves.loadThisData({{"save", {{"orders", stored}}}}));
    EXPECT_EQ(game->saves.getDataToSave().at("save").at("orders"), stored);
}

}  // namespace
}  // namespace ravel
