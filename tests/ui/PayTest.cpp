#include <nlohmann/json.hpp>

#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/LateFilms.h"
#include "support/SlowStore.h"
#include "support/TestGame.h"
#include "ui/Ads.h"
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

    // Nor does it keep others from buying, or one whose shop went without a word.
    buyer.emplace(game.scope);
    buy(had + 200);
    leaveShop = nullptr;
    buy(1);
    EXPECT_EQ(granted(game), 1);
}

TEST(Films, WhoeverHasWatchedOneGetsItsRewardOnceHoweverLate) {
    LateFilms films;
    Platform platform = testPlatform();
    platform.providers.ads = &films;
    TestGame game{platform};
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

TEST(Films, OneThatNeverEndsSaysSoAndGivesTheGameBack) {
    LateFilms films;
    Platform platform = testPlatform();
    platform.providers.ads = &films;
    TestGame game{platform};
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
                 {{Payment::Waiting}, 0},
                 {{Payment::Waiting, Payment::Paid, Payment::Paid}, 1},
                 {{Payment::Failed, Payment::Paid}, 1}};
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
