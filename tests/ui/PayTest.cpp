#include <filesystem>
#include <nlohmann/json.hpp>

#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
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

/// What a grant has left behind: nothing but the game knows of it.
struct Granted {
    int times = 0;
    int gems = 0;  ///< the player's, at that moment
};

void grant(Game& game) {
    Granted& all = game.shared<Granted>();
    all = {all.times + 1, game.data.gems()};
}

int granted(Game& game) { return game.shared<Granted>().times; }

struct Paying : testing::Test {
    Paying() {
        game.saves.init();
        game.shared<PayDoors>().openShop = [this](Game&, const Callback& onClosed) {
            ++shops;
            leaveShop = onClosed;
        };
    }
    void buy(int gems) {
        pay(game, *buyer, Price{.gems = gems}, {Grant(grant), *buyer, [this] { ++shown; }});
    }

    TempFolder folder;
    TestGame game{testPlatform(folder.path)};
    std::optional<Scope> buyer{game.scope};
    Callback leaveShop;
    int shops = 0;
    int shown = 0;
    const int had = game.data.gems();
};

TEST_F(Paying, GivesFirstThenChargesAndSavesOnce) {
    int saves = 0;
    game.saves.addSection({[&](nlohmann::json&) { ++saves; }, [](const nlohmann::json&) {}, [] {}});
    buy(had);
    EXPECT_EQ(granted(game), 1);
    EXPECT_EQ(game.shared<Granted>().gems, had);
    EXPECT_EQ(game.data.gems(), 0);
    EXPECT_EQ(saves, 1);
    EXPECT_EQ(shown, 1);
}

TEST_F(Paying, WhoIsShortBuysOnceAfterTheShopOrNotAtAll) {
    for (const bool hasBoughtGems : {false, true}) {
        buy(had + 10);
        buy(had + 10);  // a second finger, while the shop opens
        if (hasBoughtGems) game.observer.dispatchEvent(ADD_GEM, 100);
        leaveShop();
        leaveShop();
        EXPECT_EQ(granted(game), hasBoughtGems ? 1 : 0);
    }
    EXPECT_EQ(shops, 2);
    EXPECT_EQ(game.data.gems(), 90);
}

TEST_F(Paying, AStartLeadsThroughRefillAndShopAndGoesOnOnce) {
    game.observer.dispatchEvent(ADD_ENERGY, -game.data.energy());
    Scope refill(game.scope);
    game.shared<PayDoors>().openRefill = [&](Game&, int energy, const Callback& onClosed) {
        const auto give = [](Game& game, int energy) {
            game.observer.dispatchEvent(ADD_ENERGY, energy);
        };
        pay(game, refill, Price{.gems = had + 10}, {Grant(give, energy), refill, onClosed});
    };
    for (int taps = 0; taps < 2; ++taps)
        pay(game, *buyer, Price{.energy = 5}, {Grant(grant), *buyer, [this] { ++shown; }});
    EXPECT_EQ(shops, 1);
    game.observer.dispatchEvent(ADD_GEM, 10);
    leaveShop();
    EXPECT_EQ(granted(game), 1);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(game.data.gems() + game.data.energy(), 0);
}

TEST_F(Paying, WhatHasBecomeNeedlessInTheShopCostsNothing) {
    bool isNeeded = true;
    const auto quote = [&]() -> std::optional<Price> {
        return isNeeded ? std::optional(Price{.gems = had + 10}) : std::nullopt;
    };
    pay(game, *buyer, Quote(quote), Grant(grant));
    game.observer.dispatchEvent(ADD_GEM, 100);
    isNeeded = false;
    leaveShop();
    EXPECT_EQ(granted(game), 0);
    EXPECT_EQ(game.data.gems(), had + 100);
}

TEST_F(Paying, NothingIsBoughtForAWindowThatHasGone) {
    buy(had + 10);
    buyer.reset();
    game.observer.dispatchEvent(ADD_GEM, 100);
    leaveShop();
    EXPECT_EQ(granted(game), 0);
    EXPECT_EQ(game.data.gems(), had + 100);

    // Nor does it keep others from buying, be it in the same place, or one whose shop went without
    // a word.
    buyer.emplace(game.scope);
    buy(had + 200);
    buyer.emplace(game.scope);
    buy(had + 200);
    EXPECT_EQ(shops, 3);
    leaveShop = nullptr;
    buy(1);
    EXPECT_EQ(granted(game), 1);
}

TEST(Films, WhoeverHasWatchedOneGetsItsRewardOnceHoweverLate) {
    LateFilms films;
    TestGame game{platformWith(films)};
    for (const AdResult result : {AdResult::Closed, AdResult::Earned}) {
        int shown = 0;
        Scope widget(game.scope);
        watchAd(game, "", {Grant(grant), widget, [&] { ++shown; }});
        widget.end();
        game.run(1000);  // he has long gone on playing
        films.end(result);
        films.end(result);
        EXPECT_EQ(granted(game), result == AdResult::Earned ? 1 : 0);
        EXPECT_EQ(shown, 0);
    }
}

TEST(Films, ALateOneGivesNothingThatGemsHaveBoughtMeanwhile) {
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
        game.run(500);  // as long as the player waits for a film
        while (const Ref<Node> sentence = game.stage.find("yes")) {
            game.tap(sentence->localToContent({}));
            game.run(30);
        }
    }
    EXPECT_EQ(granted(game), 1);
    films.end(AdResult::Earned);
    EXPECT_EQ(granted(game), 1);
}

TEST(Films, OneThatNeverEndsSaysSoAndGivesTheGameBack) {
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
    game.tap(sentence->localToContent({}));
    game.run(30);
    game.tap(SCREEN_CENTRE);
    EXPECT_EQ(taps, 1);
}

struct Ordering : testing::Test {
    Platform platform() {
        Platform platform = testPlatform(folder.path);
        platform.providers.store = &store;
        platform.logSink = nullptr;  // a full disk is an error
        return platform;
    }
    void start() {
        game.reset();
        game.emplace(platform());
        game->saves.init();
        awaitLatePayments(*game);
    }
    void order() {
        Scope shop(game->scope);  // he leaves it at once
        buyProduct(*game, orderOf(PRODUCT), shop, [](const auto&) { ADD_FAILURE(); });
    }
    int bought() const { return static_cast<int>(std::ranges::count(game->data.items(), PRODUCT)); }

    static constexpr const char* PRODUCT = "com.tavrune.1gems";
    TempFolder folder;
    SlowStore store;
    std::optional<TestGame> game;
};

TEST_F(Ordering, WhoHasPaidGetsItOnceAndNobodyElse) {
    const struct {
        std::vector<Payment> answers;
        int bought;
    } cases[] = {{{Payment::Paid, Payment::Paid}, 1},
                 {{Payment::Stopped, Payment::Stopped}, 0},
                 {{Payment::Waiting, Payment::Paid, Payment::Paid}, 1},
                 {{Payment::Failed, Payment::Paid}, 1},
                 {{Payment::Waiting}, 0}};
    start();
    for (const auto& [answers, count] : cases) {
        const int before = bought();
        const int gems = game->data.gems();
        order();
        for (const Payment answer : answers) store.pay(answer);
        EXPECT_EQ(bought() - before, count) << testing::PrintToString(answers.size());
        EXPECT_EQ(game->data.gems() > gems, count > 0);
    }
}

TEST_F(Ordering, WhatIsOnItsWayIsNotForSaleInThisRunNorTheNext) {
    start();
    for (const bool isNextRun : {false, true}) {
        if (isNextRun) start();
        order();
        EXPECT_EQ(std::exchange(store.pay, nullptr) != nullptr, !isNextRun);
        order();
        EXPECT_FALSE(store.pay);
    }
    game->calendar.advance(DAY);
    order();
    EXPECT_TRUE(store.pay) << "nobody waits for ever";
}

TEST_F(Ordering, WhileTheStoreIsAskedNoOtherFingerDoesAnythingEither) {
    start();
    int taps = 0;
    const Vec2 place{300, 300};
    game->stage.addAt<BtnNew>(place, *game, "buttons/close", [&] { ++taps; });
    game->stage.touch(Touch::Phase::Began, 1, place);
    order();
    game->stage.touch(Touch::Phase::Ended, 1, place);
    EXPECT_EQ(taps, 0);
    std::exchange(store.pay, nullptr)(Payment::Stopped);
}

TEST_F(Ordering, NoMoneyIsTakenNorForgottenWhileTheDiskIsFull) {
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
    EXPECT_FALSE(store.pay);
    clear();

    for (const bool isKilled : {false, true}) {
        const int before = bought();
        store.done.clear();
        order();
        ASSERT_TRUE(store.pay);
        fill();
        std::exchange(store.pay, nullptr)(Payment::Paid);
        EXPECT_EQ(bought(), before + 1);
        EXPECT_TRUE(store.done.empty());
        if (isKilled) game.reset();
        clear();
        start();
        EXPECT_EQ(bought(), before + (isKilled ? 0 : 1));
        if (isKilled) store.confirm(PRODUCT);
        EXPECT_EQ(bought(), before + 1);
        EXPECT_EQ(store.done, std::vector<std::string>{PRODUCT});
    }
}

TEST_F(Ordering, WhatThisVersionCannotGrantIsKeptAndTold) {
    start();
    const goods::Timed gone{{.item = PRODUCT, .cards = {"G100", "DroppedCard"}}};
    ASSERT_TRUE(openOrder(*game, {PRODUCT, gone}));
    int told = 0;
    for (int run = 0; run < 2; ++run) {
        start();
        game->shared<OpenOrders>().news.connect(game->scope, [&](const std::string&) { ++told; });
        const int gems = game->data.gems();
        store.confirm(PRODUCT);
        EXPECT_EQ(game->data.gems(), gems);
    }
    EXPECT_EQ(told, 2);
    EXPECT_TRUE(store.done.empty());
}

TEST_F(Ordering, AHeroWhoHasComeInAnotherWayIsMadeGoodInGems) {
    start();
    ASSERT_TRUE(openOrder(*game, {PRODUCT, goods::Hero{"Hero2", "Spike"}}));
    game->heroes.addHeroByName("Hero2");
    const int gems = game->data.gems();
    store.confirm(PRODUCT);
    EXPECT_EQ(game->data.gems(), gems + 666);
    EXPECT_EQ(game->cards.getHeroCardsByName("Hero2").size(), 4);
}

/// As every version has stored them.
TEST_F(Ordering, OneOfEachKindIsReadAndWrittenAsItWas) {
    const auto stored = nlohmann::json::parse(R"([
        {"item": "a", "kind": "product", "contents": {}},
        {"item": "b", "kind": "noAds", "contents": {"gems": ["100"]}},
        {"item": "c", "kind": "set", "contents": {"hero": ["Hero1"], "set": ["Knight"]}},
        {"item": "d", "kind": "hero", "contents": {"hero": ["Hero2"], "set": ["Spike"]}},
        {"item": "e", "kind": "timedOffer",
         "contents": {"heroes": [], "cards": ["Elf", "G50"], "decks": ["RARE_1", "RARE_1", "EPIC_1"]}},
        {"item": "f", "kind": "cloudSale",
         "contents": {"heroes": ["Hero3"], "cards": [], "name": ["sale"], "id": ["7"]}},
        {"item": "g", "kind": "eventSale", "contents": {"heroes": [], "cards": ["Elf"], "name": ["x"]}},
        {"item": "h", "kind": "of another version", "contents": {"what": ["ever"]}}])");
    start();
    ASSERT_TRUE(game->saves.loadThisData({{"save", {{"orders", stored}}}}));
    EXPECT_EQ(game->saves.getDataToSave().at("save").at("orders"), stored);
}

TEST_F(Ordering, AnOpenOneOutlastsTheProgram) {
    start();
    order();
    start();
    EXPECT_EQ(bought(), 0);
    store.confirm(PRODUCT);
    store.confirm(PRODUCT);
    EXPECT_EQ(bought(), 1);
    start();
    store.confirm(PRODUCT);
    EXPECT_EQ(bought(), 1);
}

}  // namespace
}  // namespace ravel
