/*
 * Opens rooms, shops and refill windows, taps in them like a hasty player, and checks that gems,
 * energy, cards and store orders change only as far as was meant. The fixture's store and ad
 * provider answer when a test calls `store.pay` or `films.end`, so other things can happen between
 * an order and its result. Where a price can't be met, `pay` leads on to the refill or the shop.
 * News of late payments reaches open windows through the game, and the tests then read the stage's
 * nodes and the balances.
 */
#include <nlohmann/json.hpp>

#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/map/CardsShop.h"
#include "model/map/LevelsManager.h"
#include "model/map/PrizeLadder.h"
#include "model/quests/TasksManager.h"
#include "model/shop/Purchase.h"
#include "screens/cards/AdsSlot.h"
#include "screens/cards/BuyCardsMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/cards/KazanovaMenu.h"
#include "screens/cards/SelectOne.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "screens/quests/TasksMenu.h"
#include "screens/shop/BuyMenu.h"
#include "screens/shop/BuyNoAdsMenu.h"
#include "screens/shop/EnergyRefill.h"
#include "screens/shop/PackInfo.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/LateFilms.h"
#include "support/SlowStore.h"
#include "support/TestGame.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

struct Purchases : testing::Test {
    Purchases() {
        game.saves.init();
        game.data.isShowHelp = false;
        // `pay` gets to the shop and the refill through what is set here, so both lines must run
        // before a test pays with too little.
        BuyMenu::registerShop(game);
        game.shared<PayDoors>().openRefill = openEnergyRefill;
    }
    Platform platform() {
        Platform platform = testPlatform(documents.path);
        platform.providers.store = &store;
        platform.providers.ads = &films;
        return platform;
    }
    // A missing node fails the test but yields a zero vector, so the test goes on to its other
    // checks instead of following a null pointer.
    Vec2 placeOf(std::string_view name) const {
        const Ref<Node> node = game.stage.find(name);
        EXPECT_TRUE(node) << name;
        return node ? node->localToContent({}) : Vec2{};
    }
    // Unlike `game.tapOn`, this lets 40 frames pass, so that a window the tap opens is ready for
    // the next step.
    void tapOn(std::string_view name) {
        game.tapOn(name);
        game.run(40);
    }
    // The event carries a difference, not a balance: with 30 gems in hand, `setGems(0)` sends -30.
    // Listeners of ADD_GEM hear this too.
    void setGems(int gems) { game.observer.dispatchEvent(ADD_GEM, gems - game.data.gems()); }
    int gemsFor(int energy) const {
        // The multiplication comes first because in whole numbers `energy / MAX_ENERGY` would be 0
        // for anything less than a full bar.
        return energy * game.costs.RESET_ENERGY_GEMS_COUNT / GameData::MAX_ENERGY;
    }
    void setEnergy(int energy) {
        game.observer.dispatchEvent(ADD_ENERGY, energy - game.data.energy());
    }

    // `platform()` runs while `game` is being built and hands out the folder's path and the
    // addresses of `store` and `films`, so these three must stay declared above `game`.
    TempFolder documents;
    SlowStore store;
    LateFilms films;
    TestGame game{platform()};
};

TEST_F(Purchases, APaymentThatNamesNoProductBringsNothing) {
    // Comparing everything that would be saved also catches a change in cards, levels or
    // purchases, not just in gems.
    const nlohmann::json before = game.saves.getDataToSave();
    EXPECT_TRUE(giveContentById(game, "").empty());
    EXPECT_EQ(game.saves.getDataToSave(), before);
}

TEST_F(Purchases, NoEnergyIsSoldOnceItIsFullAgain) {
    setGems(100);
    setEnergy(0);
    openEnergyRefill(game, 5, [] {});
    game.run(40);
    setEnergy(GameData::MAX_ENERGY);
    // No frame has run since the energy was filled, so the window hasn't had time to react and its
    // button can still be pressed. The purchase itself must refuse.
    const Vec2 pay = placeOf("pay");
    game.stage.touch(Touch::Phase::Began, 0, pay);
    game.stage.touch(Touch::Phase::Ended, 0, pay);
    game.run(40);
    EXPECT_EQ(game.data.gems(), 100);
    EXPECT_FALSE(game.stage.find("pay")) << "the window has closed";
}

TEST_F(Purchases, ARestartIsPaidForWithTheEnergyThatHasComeBackSinceTheMap) {
    const int restart = game.costs.RESTART_LEVEL_ENERGY;
    setEnergy(0);
    // This is just long enough to bring back the price: `restart` units at TIME_TO_ADD_ENERGY
    // each. The payment has to count them itself, and it leaves 0.
    game.calendar.advance(restart * game.costs.TIME_TO_ADD_ENERGY);
    int restarts = 0;
    Scope window(game.scope);
    pay(game, window, Price{.energy = restart}, {Grant([](Game&) {}), window, [&] { ++restarts; }});
    EXPECT_EQ(restarts, 1);
    EXPECT_EQ(game.data.energy(), 0);
}

TEST_F(Purchases, ABattleBeginsOnceAfterRefillShopAndProduct) {
    setGems(0);
    setEnergy(0);
    int starts = 0;
    Scope window(game.scope);
    const Price price{.energy = game.costs.RESTART_LEVEL_ENERGY};
    for (int tap = 0; tap < 2; ++tap)
        pay(game, window, price, {Grant([](Game&) {}), window, [&] { ++starts; }});
    game.run(40);
    // With no gems the refill's button leads to the shop, and the product's payment then lets the
    // refill and the start go through without another tap.
    tapOn("pay");
    tapOn("com.tavrune.2gems");
    store.pay(Payment::Paid);
    // Read before a frame runs, so this includes the product's gems but not yet the price of the
    // refill, which the check below subtracts.
    const int gems = game.data.gems();
    game.run(120);
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(game.data.energy(), game.costs.START_LEVEL_ENERGY - game.costs.RESTART_LEVEL_ENERGY);
    EXPECT_EQ(game.data.gems(), gems - gemsFor(game.costs.START_LEVEL_ENERGY));
    EXPECT_FALSE(game.stage.find("pay")) << "the player is asked only once";
}

TEST_F(Purchases, TheRefillSellsTheShownAmountEvenIfEnergyHasComeBack) {
    const int restart = game.costs.RESTART_LEVEL_ENERGY;
    // From 1 energy, a plain price is offered a refill up to START_LEVEL_ENERGY, hence the -1; a
    // price with its own `refill` is offered that amount. Energy then rises to 2, and the first
    // case must still add START_LEVEL_ENERGY - 1, ending one above START_LEVEL_ENERGY.
    const struct {
        Price price;
        int amount;
    } cases[] = {{{.energy = restart}, game.costs.START_LEVEL_ENERGY - 1},
                 {{.energy = restart, .refill = restart}, restart}};
    for (const auto& [price, amount] : cases) {
        setGems(1000);
        setEnergy(1);
        Scope window(game.scope);
        afford(game, window, price, [](const Price&) {});
        game.run(40);
        setEnergy(2);
        game.run(Taps::NOTICE + 1);
        tapOn("pay");
        EXPECT_EQ(game.data.energy(), 2 + amount);
        EXPECT_EQ(game.data.gems(), 1000 - gemsFor(amount));
    }
}

/// Each purchase moves something else under the player's finger.
TEST_F(Purchases, RepeatedTapsBuyOnlyWhatWasThereAtTheFirstOne) {
    // The forge case runs three times and lays in two Knights each time, so six copies last even
    // if a round uses up both.
    const Card knight{"Knight"};
    for (int copy = 0; copy < 6; ++copy) game.cards.addNewCard(knight);
    for (const char* level : {"level6", "level8", "level10"})
        game.levels.addLevel(level)->progress = 3;
    game.levels.addLevel("cardsShop1");
    const auto layIn = [&] {
        for (const char* slot : {"left slot", "right slot"}) {
            game.drag("Knight", slot);
            game.run(10);
        }
    };
    const struct {
        const char* button;
        std::function<Ref<Node>()> open;
    } cases[] = {
        {"for gems", [&] { return HeroRoom::open(game, "Hero1").shared_from_this(); }},
        {"buy ",
         [&] {
             return game.stage.add<BuyCardsMenu>(game, game.levels.getLevelDataFile("cardsShop1"));
         }},
        {"forge",
         [&] {
             NodeRecord& record = *game.levels.addLevel("forge1");
             // An earlier round may have left a card in this record, and the forge has to start
             // empty for the two Knights to be laid in.
             record.card.reset();
             const auto forge = game.stage.add<ForgeMenu>(game, record);
             game.run(60);
             layIn();
             return forge;
         }},
    };
    for (const auto& [name, open] : cases) {
        // Twelve taps spread over 12, 72 and 180 frames hit the window at different stages of its
        // reaction to the first one.
        for (const int pause : {1, 6, 15}) {
            setGems(100'000);
            const Ref<Node> window = open();
            game.run(60);
            // The shop's button carries the name of a card, and a purchase changes what is on
            // sale. The name is therefore completed anew in each round from the first product.
            std::string button = name;
            if (button == "buy ")
                button += itemsOnSale(game, game.levels.getLevelDataFile("cardsShop1"))[0].card;
            const Vec2 place = placeOf(button);
            int changes = 0;
            // The listener writes to `changes`, so it is tied to a scope that ends before that
            // variable does, at the end of the round.
            Scope watching(game.scope);
            game.observer.addEventListener(watching, ADD_GEM, [&](int) { ++changes; });
            for (int tap = 0; tap < 12; ++tap) {
                game.tap(place);
                game.run(pause);
            }
            // One purchase sends one ADD_GEM. Forging costs no gems, so for the forge a single
            // event would already mean that a tap had bought something else.
            EXPECT_EQ(changes, button == "forge" ? 0 : 1) << name << " every " << pause;
            window->removeSelf();
            game.run(20);
        }
    }
}

TEST_F(Purchases, ACardThatFliesBackCatchesNoTaps) {
    for (const char* level : {"level6", "level8", "level10"})
        game.levels.addLevel(level)->progress = 3;
    // This refers to the level's own record, so clearing it puts the same products back on sale
    // for the next round, and its size counts the purchases that went through.
    std::vector<std::string>& bought = game.levels.addLevel("cardsShop1")->boughtCards;
    const NodeData& shop = game.levels.getLevelDataFile("cardsShop1");
    setGems(100'000);
    for (const int pause : {10, 20, 30}) {
        bought.clear();
        const auto products = itemsOnSale(game, shop);
        const auto window = game.stage.add<BuyCardsMenu>(game, shop);
        game.run(60);
        game.tapOn("buy " + products[3].card);
        // The three pauses catch the first card at different points of its flight. If it took
        // touches on the way, the second purchase would be lost and `bought` would hold 1 instead
        // of 2.
        game.run(pause);
        game.tapOn("buy " + products[1].card);
        EXPECT_EQ(bought.size(), 2) << pause << " frames later";
        game.run(300);
        for (const std::size_t product : {1, 3}) {
            const Ref<Node> card = window->find(products[product].card);
            EXPECT_TRUE(card && card->isVisible) << "the card has returned to its place";
        }
        window->removeSelf();
    }
}

/// The player opens the shop above the room, buys cards, and closes it.
TEST_F(Purchases, CardsBoughtFromWithinARoomAppearThere) {
    for (const char* level : {"level3", "level6", "level8", "level10"})
        game.levels.addLevel(level)->progress = 3;
    NodeRecord& forge = *game.levels.addLevel("forge1");
    game.levels.addLevel("cardsShop1");
    const NodeData& shop = game.levels.getLevelDataFile("cardsShop1");
    const Card knight{"Knight"}, helmet{"KnightHead", CardKind::Item};
    const struct {
        Card card;
        std::function<Ref<Node>()> open;
    } cases[] = {
        {knight, [&] { return game.stage.add<ForgeMenu>(game, forge); }},
        {knight, [&] { return game.stage.add<BuyCardsMenu>(game, shop); }},
        {helmet,
         [&] {
             const Ref<Node> room = HeroItemsMenu::open(game, "Hero1").shared_from_this();
             game.run(60);
             // The room has moved on to another hero before the cards arrive, so its refresh must
             // work for the hero now shown, not only for the one it was opened with.
             game.tapOn("Hero2");
             return room;
         }},
    };
    for (const auto& [card, open] : cases) {
        const Ref<Node> room = open();
        // The search is limited to the room itself, since a card shown in a window above it would
        // prove nothing about its shelf.
        const auto shelf = std::dynamic_pointer_cast<Group>(room);
        game.run(60);
        EXPECT_FALSE(shelf->find(card.name));
        game.cards.grantCards(std::vector<CardRecord>(2, card));
        if (const Ref<Node> hall = game.stage.find("hero room")) {
            pressBack(game);
            game.run(30);
        }
        EXPECT_TRUE(shelf->find(card.name)) << card.name;
        room->removeSelf();
        // Both granted copies go again because the next case may use the same card and begins by
        // checking that it isn't on the shelf.
        for (int copy = 0; copy < 2; ++copy) game.cards.removeThisCard(card);
    }
}

/// A late payment may arrive while the player is about to take a card out of its slot.
TEST_F(Purchases, NoneDoublesTheCardThatAFingerHolds) {
    const Card held{"ArrowFall", CardKind::Magic}, bought{"Ufo", CardKind::Magic};
    game.cards.addNewCard(held);
    addToSlot(game, "slot1", held);
    const auto room = game.stage.add<UnitItemsMenu>(game);
    game.run(60);
    const Vec2 place = placeOf(held.name);
    game.stage.touch(Touch::Phase::Began, 0, place);
    // The grant makes the room rebuild its cards between the two halves of one touch, while the
    // held card belongs to the finger.
    game.cards.grantCards(std::vector<CardRecord>{bought});
    game.stage.touch(Touch::Phase::Ended, 0, place);
    EXPECT_TRUE(room->find(bought.name));
    // `find` returns a single node, so a double would go unnoticed. Once the one it found is
    // removed, a second search must come back empty.
    room->find(held.name)->removeSelf();
    EXPECT_FALSE(room->find(held.name));
}

/// Without enough gems the shop opens under the player's finger, where the next tap could order
/// something for money.
TEST_F(Purchases, RepeatedTapsWithoutGemsOrderNothing) {
    // The shop is opened first just to learn where its product lies. It is then removed, and the
    // buy button is put on that very spot, so each repeated tap lands on the product.
    openGemShop(game);
    game.run(60);
    const Vec2 place = placeOf("com.tavrune.2gems");
    game.stage.children().back()->removeSelf();
    setGems(0);
    Scope buyer(game.scope);
    game.stage.addAt<BtnNew>(place, game, gemPrice(10), [&] {
        pay(game, buyer, Price{.gems = 10}, Deed(Grant([](Game&) {})));
    });
    game.run(60);
    for (int tap = 0; tap < 12; ++tap) {
        game.tap(place);
        game.run(6);
    }
    EXPECT_TRUE(game.stage.find("com.tavrune.2gems")) << "the shop is open";
    // `store.pay` stays empty until an order reaches the store, so it tells whether one of the
    // twelve taps bought something.
    EXPECT_FALSE(store.pay);
    game.run(20);
    game.tap(place);
    EXPECT_TRUE(store.pay) << "after a pause the player has read the price";
}

/// The player has closed and reopened the room when the ad ends.
TEST_F(Purchases, AReopenedRoomNoticesALateFilm) {
    game.tasks.addDefaultTasks();
    game.tasks.addTask("kill100Enemys");
    game.levels.addLevel("kazanova1");
    const NodeData& ladder = game.levels.getLevelDataFile("kazanova1");
    makeLadderFast(game, ladder);
    NodeRecord& machine = *game.levels.addLevel("adsSlot1");
    const struct {
        std::function<Ref<Window>()> open;
        std::vector<const char*> wayToFilm;
        std::function<bool()> isShown;
    } cases[] = {
        {[&] { return game.stage.add<TasksMenu>(game); },
         {"skip 2", "ad"},
         [&] { return !game.stage.find("skip 2"); }},
        {[&] { return game.stage.add<KazanovaMenu>(game, ladder); },
         {"climb"},
         [&] { return game.stage.find("won 1") != nullptr; }},
        {[&] { return game.stage.add<AdsSlot>(game, machine); },
         {"film 1"},
         [&] { return !game.stage.find("film 1"); }},
    };
    for (const auto& [open, wayToFilm, isShown] : cases) {
        SCOPED_TRACE(wayToFilm.front());
        const Ref<Window> first = open();
        game.run(60);
        for (const char* step : wayToFilm) tapOn(step);
        // The film stays unanswered for 500 frames, until the game shows a message with a "yes"
        // button. Only then is the first window left, so the reward has to find its way to the
        // second one.
        game.run(500);
        tapOn("yes");
        first->removeSelf();
        const Ref<Window> second = open();
        game.run(60);
        // Without this check the test would also pass if the second window had shown the reward
        // before the film ended.
        EXPECT_FALSE(isShown());
        films.end(AdResult::Earned);
        game.run(60);
        EXPECT_TRUE(isShown());
        second->removeSelf();
        game.run(60);
    }
}

TEST_F(Purchases, ALatePaymentClosesTheWindowThatSellsTheSameProduct) {
    awaitLatePayments(game);
    const std::vector<ShopEntry>& packs = game.products.tabs()[CATEGORY_PACKS].entries;
    // A pack with a `once` product must exist in the catalogue. The entry is copied, so giving it
    // that product as its `item` doesn't touch the catalogue, and the window sells exactly what
    // was ordered.
    ShopEntry pack = *std::ranges::find_if(packs, [](const auto& it) { return !it.once.empty(); });
    pack.item = pack.once;
    const auto expectClosed = [&](const Order& order, const auto& open) {
        buyProduct(game, order, game.scope, [](const auto&) {});
        // The same order is answered twice, first as waiting and later as paid. The window opens
        // in between, so it learns of the payment without having ordered anything itself.
        store.pay(Payment::Waiting);
        tapOn("yes");
        const Ref<Window> window = open();
        game.run(40);
        store.pay(Payment::Paid);
        game.run(40);
        EXPECT_TRUE(window->isRemoved()) << order.item;
    };
    expectClosed(orderOf(noAdsOffer(game)), [&] { return game.stage.add<BuyNoAdsMenu>(game); });
    expectClosed(orderOf(pack.item), [&] { return game.stage.add<PackInfo>(game, pack, [] {}); });
}

/// Another payment arrives while the player picks the ladder's highest prize.
TEST_F(Purchases, ALatePaymentLeavesTheLadderOneChoice) {
    NodeRecord& record = *game.levels.addLevel("kazanova1");
    const NodeData& ladder = game.levels.getLevelDataFile("kazanova1");
    makeLadderFast(game, ladder);
    while (record.offer.empty()) climbLadder(game, ladder);
    const auto choices = [this] {
        return std::ranges::count_if(game.stage.children(), [](const Ref<Node>& window) {
            return dynamic_cast<const SelectOne*>(window.get()) != nullptr;
        });
    };
    game.stage.add<KazanovaMenu>(game, ladder);
    game.run(100);
    // A late payment makes the window refresh, and with an offer still in the record that could
    // open a second choice above the first.
    game.shared<PayDoors>().paidLate.emit();
    game.run(100);
    EXPECT_EQ(choices(), 1);
    game.tap(SCREEN_CENTRE);
    EXPECT_TRUE(record.offer.empty());
    game.run(10);
    // This payment comes 10 frames after the pick, while the windows are still moving. The offer
    // is already empty, so no choice may come back.
    game.shared<PayDoors>().paidLate.emit();
    game.run(300);
    EXPECT_EQ(choices(), 0);
}

TEST_F(Purchases, ALatePaymentDoesNotCoverTheCardThatWasSwapped) {
    // Three copies leave Knights on the shelf after one has been swapped, which the check after
    // "take" depends on.
    for (int copy = 0; copy < 3; ++copy) game.cards.addNewCard(Card{"Knight"});
    const auto stall = game.stage.add<ChangeMenu>(game);
    game.run(60);
    game.drag("Knight", "slot");
    game.run(60);
    tapOn("swap");
    films.end(AdResult::Earned);
    game.run(60);
    ASSERT_TRUE(game.stage.find("take"));
    game.shared<PayDoors>().paidLate.emit();
    game.run(60);
    // The refresh must not lay the shelf's cards out again while the swapped card is still on
    // show.
    EXPECT_FALSE(game.stage.find("Knight"));
    pressBack(game);
    EXPECT_FALSE(stall->isClosing()) << "the player hasn't taken his card yet";
    tapOn("take");
    game.run(60);
    EXPECT_TRUE(game.stage.find("Knight"));
    pressBack(game);
    EXPECT_TRUE(stall->isClosing());
}

TEST_F(Purchases, WithTooFewGemsALevelIsOnlyBoughtByAnotherTap) {
    setGems(0);
    HeroRoom::open(game, "Hero1");
    game.run(40);
    const int level = game.heroes.getHeroLevel("Hero1");
    tapOn("for gems");
    // The gems arrive while the shop covers the room. Closing it must not carry out the earlier
    // tap, so the level stays the same until the button is tapped again.
    setGems(100'000);
    pressBack(game);
    game.run(60);
    EXPECT_EQ(game.heroes.getHeroLevel("Hero1"), level);
    tapOn("for gems");
    EXPECT_EQ(game.heroes.getHeroLevel("Hero1"), level + 1);
}

TEST_F(Purchases, BuyingALevelKeepsTheSkillThatWasPicked) {
    setGems(1'000'000);
    HeroRoom::open(game, "Hero1");
    game.run(40);
    const std::string skill = game.heroDefinitions.getHeroDataFile("Hero1").heroCasts.back();
    tapOn(skill);
    // The second condition ends the loop when the hero can't rise any further. Each purchase
    // refreshes the room, and if that dropped the picked skill, "train" would raise another one
    // and the level checked below would not be 1.
    while (!isCanGradeMagic(game, "Hero1", skill) && canRaiseLevel(game, "Hero1"))
        tapOn("for gems");
    tapOn("train");
    EXPECT_EQ(game.heroes.getHeroCastLevel("Hero1", skill), 1);
}

}  // namespace
}  // namespace ravel
