/*
 * Checks that wins, chests and battle costs change the player's wealth exactly once, also when the
 * game is started again. The fixture keeps its documents in a temporary folder, and a second game
 * started on that folder shows what has really been stored. Wealth is a snapshot that can be
 * compared, so most checks take one before a step and another after it. The last two tests stand
 * apart: one checks the limits for stars, the other the odds of a prize chest.
 */
#include "model/Costs.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelBattle.h"
#include "model/map/NodeData.h"
#include "model/map/PrizeLadder.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "support/TestGame.h"
#include "support/Wealth.h"

namespace ravel {
namespace {

constexpr int HARDER_MODE = 1;

struct Rewards : testing::Test {
    Rewards() { game.saves.init(); }

    LevelWin win(const std::string& level, int stars, int mod = 0) {
        return winLevel(game, planLevel(game, level, mod), stars);
    }
    // The first game keeps running, so the new one sees just what has reached the disk, as after a
    // crash.
    Wealth afterRestart() {
        TestGame next{testPlatform(documents.path)};
        next.saves.init();
        return Wealth(next);
    }

    // Declared before game, which needs its path and must be gone before the folder is.
    TempFolder documents;
    TestGame game{testPlatform(documents.path)};
};

TEST_F(Rewards, PayEachStarAndModeOnceWhateverIsWonAgain) {
    game.levels.addLevel("level5");
    const auto& prizes = game.levels.getLevelDataFile("level5").win;
    EXPECT_EQ(win("level5", 1).reward.cards.size(), prizes[0].size());
    const Wealth first(game);
    EXPECT_TRUE(win("level5", 1).reward.cards.empty());
    EXPECT_EQ(Wealth(game), first);

    // Going from 1 star to 3 pays the second and third prizes, not the first again. The hero
    // likewise gets 3 - 1 = 2 stars.
    const LevelWin better = win("level5", 3);
    EXPECT_EQ(better.oldProgress, 1);
    EXPECT_EQ(better.reward.cards.size(), prizes[1].size() + prizes[2].size());
    ASSERT_EQ(better.reward.heroes.size(), 1);
    EXPECT_EQ(better.reward.heroes[0].stars, 2);
    EXPECT_EQ(better.reward.heroes[0].before, first.hero);

    const LevelWin mode = win("level5", 1, HARDER_MODE);
    EXPECT_FALSE(mode.reward.cards.empty());
    EXPECT_EQ(mode.reward.heroes[0].stars, 1);
    // In the harder mode one star has already paid all cards, so two more stars add none.
    EXPECT_TRUE(win("level5", 3, HARDER_MODE).reward.cards.empty());
    EXPECT_EQ(afterRestart(), Wealth(game));
}

TEST_F(Rewards, TellTheMapOnceWhatSeveralWinsHaveChangedAlsoAfterARestart) {
    win("level1", 1);
    win("level1", 3);
    win("level2", 3);
    const auto check = [](Game& run) {
        const LevelsManager& levels = run.levels;
        // The wins are stored, but the map hasn't shown them yet, so its record of shown wins must
        // still be empty.
        EXPECT_EQ(levels.getLevelData("level1")->shown, ShownWins{});
        for (const char* place : {"heroItemsShop1", "level2", "kazanova1"})
            EXPECT_TRUE(levels.getLevelData(place)->isUnseen) << place;
        EXPECT_EQ(levels.comicAfter, "level1");
        EXPECT_TRUE(isLadderFast(run, levels.getLevelDataFile("kazanova1")))
            << "even if the player hasn't seen the ladder yet";
    };
    check(game);
    TestGame next{testPlatform(documents.path)};
    next.saves.init();
    check(next);
}

TEST_F(Rewards, TakeEnergyOnlyForABattleThatBegins) {
    const int cost = game.costs.START_LEVEL_ENERGY;
    const Wealth before(game);
    const auto payForBattle = [&] {
        // Joins the stake and the payment into one save. If the payment were stored alone, a crash
        // at that moment would cost the player the energy.
        const SaveScope oneSave(game.saves);
        stakeEnergy(game, cost);
        game.observer.dispatchEvent(ADD_ENERGY, -cost);
        game.saves.save();
    };
    // The second stake gives back the first, whose battle never began. Two payments therefore
    // lower the energy by cost, not by 2 * cost.
    for (int battle = 0; battle < 2; ++battle) payForBattle();
    EXPECT_EQ(game.data.energy(), before.energy - cost);
    EXPECT_EQ(afterRestart(), before) << "no wave has come, so the energy is returned";
    EXPECT_FALSE(fileExists(documents.path + "/support.dat.bad")) << "nothing was wrong with it";
    returnEnergy(game);
    EXPECT_EQ(Wealth(game), before);

    payForBattle();
    // The first wave makes the payment final: neither a restart nor returnEnergy gives it back
    // from here on.
    game.observer.dispatchEvent(START_WAVE, {1, 9, "level1"});
    EXPECT_EQ(afterRestart().energy, before.energy - cost);
    returnEnergy(game);
    EXPECT_EQ(game.data.energy(), before.energy - cost);
}

TEST(Stars, DependOnTheRemainingLives) {
    // Both sides of each limit: of 20 lives, 18 still earn three stars and 17 two, 15 still earn
    // two and 14 one.
    const std::pair<int, int> starsByLives[] = {{20, 3}, {18, 3}, {17, 2},
                                                {15, 2}, {14, 1}, {1, 1}};
    for (const auto& [lives, stars] : starsByLives) EXPECT_EQ(starsFor(lives, 20), stars) << lives;
}

TEST(Prizes, FollowTheOddsOfAChest) {
    TestGame game;
    // Each inner list stands for one card, so a draw gives two. The first is common in 750 of 1000
    // draws on average, with a standard deviation of about 14, so a tolerance of 60 hardly ever
    // fails by chance.
    const PrizeChest chest{"", "", {{{"COMMON", 0.75}, {"RARE", 0.25}}, {{"UNIQUE", 1}}}};
    int commons = 0;
    for (int draw = 0; draw < 1000; ++draw) {
        const auto cards = drawChest(game, chest);
        ASSERT_EQ(cards.size(), 2);
        const Deck& deck = game.cardTypes.getDeck("COMMON");
        const bool isCommon = std::ranges::count(deck, std::get<Card>(cards[0]).name) > 0;
        if (isCommon) ++commons;
    }
    EXPECT_NEAR(commons, 750, 60);
}

}  // namespace
}  // namespace ravel
