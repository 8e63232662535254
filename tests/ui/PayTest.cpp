#include <nlohmann/json.hpp>

#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/SlowStore.h"
#include "support/TestGame.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

struct Paying : testing::Test {
    Paying() {
        game.saves.init();
        game.shared<PayDoors>().openShop = [this](Game&, const Callback& onClosed) {
            ++shops;
            leaveShop = onClosed;
        };
    }
    void buy(int gems) {
        pay(game, *buyer, {.gems = gems}, [this] {
            ++granted;
            gemsAtGrant = game.data.gems();
        });
    }

    TempFolder folder;
    TestGame game{testPlatform(folder.path)};
    std::optional<Scope> buyer{game.scope};
    Callback leaveShop;
    int shops = 0;
    int granted = 0;
    int gemsAtGrant = 0;
    const int had = game.data.gems();
};

TEST_F(Paying, GivesFirstThenChargesAndSavesOnce) {
    int saves = 0;
    game.saves.addSection({[&](nlohmann::json&) { ++saves; }, [](const nlohmann::json&) {}, [] {}});
    buy(had);
    EXPECT_EQ(granted, 1);
    EXPECT_EQ(gemsAtGrant, had);
    EXPECT_EQ(game.data.gems(), 0);
    EXPECT_EQ(saves, 1);
}

TEST_F(Paying, WhoIsShortBuysOnceAfterTheShopOrNotAtAll) {
    for (const bool hasBoughtGems : {false, true}) {
        buy(had + 10);
        buy(had + 10);  // a second finger, while the shop opens
        if (hasBoughtGems) game.observer.dispatchEvent(ADD_GEM, 100);
        leaveShop();
        leaveShop();
        EXPECT_EQ(granted, hasBoughtGems ? 1 : 0);
    }
    EXPECT_EQ(shops, 2);
    EXPECT_EQ(game.data.gems(), 90);
}

TEST_F(Paying, NothingIsBoughtForAWindowThatHasGone) {
    buy(had + 10);
    buyer.reset();
    game.observer.dispatchEvent(ADD_GEM, 100);
    leaveShop();
    EXPECT_EQ(granted, 0);
    EXPECT_EQ(game.data.gems(), had + 100);

    // Nor does it keep others from buying, or one whose shop went without a word.
    buyer.emplace(game.scope);
    buy(had + 200);
    leaveShop = nullptr;
    buy(1);
    EXPECT_EQ(granted, 1);
}

TEST(Store, WhoHasPaidGetsItOnceAndNobodyElse) {
    SlowStore store;
    for (const Payment payment : {Payment::Paid, Payment::Stopped, Payment::Waiting}) {
        Platform platform = testPlatform();
        platform.providers.store = &store;
        TestGame game{platform};
        int granted = 0;
        buyProduct(game, "hat", [&] { ++granted; });
        game.screenScope.clear();  // he has left the shop meanwhile
        store.pay(payment);
        store.pay(payment);
        EXPECT_EQ(granted, payment == Payment::Paid ? 1 : 0);
        EXPECT_EQ(game.data.isBuyed("hat"), payment == Payment::Paid);
    }
}

}  // namespace
}  // namespace ravel
