// Tests of gems from the gem wheel, from the offer wall, and from the offer that removes ads.
#include <gmock/gmock.h>

#include "model/Costs.h"
#include "model/map/LevelsManager.h"
#include "model/shop/GemWheel.h"
#include "model/shop/NoAdsOffer.h"
#include "model/shop/OfferWall.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;

struct GemOffers : testing::Test {
    // Loads the save first, so that the tests work on a game that has been started properly.
    GemOffers() { game.saves.init(); }
    TestGame game;
};

TEST_F(GemOffers, TheWheelPaysThePrizeUnderItsPointer) {
    const std::vector<int>& prizes = game.costs.gemWheel;
    // Segments are 45 degrees wide and follow each other as the rotation falls. Segment 1 reaches
    // from -45 up to, but not including, 0. So 315, which equals -45, is still segment 1, -46 is
    // segment 2, and 0 counts as -360 and belongs to segment 8.
    constexpr std::pair<float, std::size_t> CASES[]{{22.5F, 8}, {-337.5F, 8}, {-1, 1},
                                                    {-46, 2},   {0, 8},       {315, 1}};
    for (const auto& [rotation, segment] : CASES)
        EXPECT_EQ(gemsUnderPointer(game.costs, rotation), prizes.at(segment - 1)) << rotation;

    std::map<int, int> wins;
    // The starts go down degree by degree through more than a full turn, so no segment is favoured
    // by where the wheel stood.
    for (int spin = 0; spin < 400; ++spin) {
        const float from = -static_cast<float>(spin);
        const int before = game.data.gems();
        const WheelStop stop = stopGemWheel(game, from);
        EXPECT_EQ(game.data.gems(), before + stop.gems);
        EXPECT_EQ(stop.gems, gemsUnderPointer(game.costs, stop.rotation));
        EXPECT_THAT(from - stop.rotation, AllOf(Ge(360), Le(4 * 360)));
        ++wins[stop.gems];
    }
    EXPECT_LT(wins[prizes.front()], 30) << "a new player seldom wins the smallest prize";
    EXPECT_GT(wins[prizes.back()], 60);

    game.levels.addLevel("level5")->progress = 1;
    // -22.5 is the middle of segment 1, and without the help for new players the wheel comes to
    // rest in that segment again.
    EXPECT_EQ(stopGemWheel(game, -22.5F).gems, prizes.front())
        << "from now on only the angle decides";
}

TEST_F(GemOffers, TheOfferWallPaysARepeatedTransactionOnce) {
    OfferWallService service;
    OfferWall wall(game, service);
    const int gems = game.data.gems();
    // None of these three pays: the first has no transaction, the others no positive amount. They
    // must not mark "a" as paid either, since it still has to pay once below.
    service.earned.emit(30, "");
    service.earned.emit(0, "a");
    service.earned.emit(-5, "a");
    EXPECT_EQ(game.data.gems(), gems);
    for (const char* transaction : {"a", "a", "b"}) service.earned.emit(30, transaction);
    EXPECT_EQ(game.data.gems(), gems + 60);
    EXPECT_EQ(game.data.latestTransactionId, "b");
}

TEST_F(GemOffers, TheEndOfAdsIsOfferedAtEveryThirdReturnToItsTestGroup) {
    game.data.data["IT_1_TEST"] = "TEST_B";
    EXPECT_FALSE(drawNoAdsOffer(game)) << "too early";
    game.levels.addLevel("level3")->progress = 1;
    std::vector<bool> offered;
    // Each call counts as one return to the map. The first one after level3 gets the offer, then
    // two go without.
    for (int i = 0; i < 5; ++i) offered.push_back(drawNoAdsOffer(game));
    EXPECT_THAT(offered, ElementsAre(true, false, false, true, false));
    EXPECT_GT(noAdsOffer(game).gems, 0);
    // Outside the test group the offer holds no gems.
    game.data.data.erase("IT_1_TEST");
    EXPECT_EQ(noAdsOffer(game).gems, 0);
}

}  // namespace
}  // namespace ravel
