/*
 * Plays the battles beside the main path, at an outpost, a gate, an arena and an island, with
 * input repeated for many frames where a player might press too often. Each test prepares its
 * place through the model, opens a battle or menu, and compares the wealth before and after. What
 * is checked is that a prize or a price counts once, and in two of the tests also that a restart
 * from the save agrees.
 */
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/heroes/HeroManager.h"
#include "model/Costs.h"
#include "model/levels/Loadout.h"
#include "model/map/Arenas.h"
#include "model/map/IslandRuns.h"
#include "model/map/LevelBattle.h"
#include "model/map/NodeData.h"
#include "model/map/Outposts.h"
#include "model/map/TimeEvents.h"
#include "screens/sidebattles/StartPudgeMenu.h"
#include "services/events/CardEvents.h"
#include "support/Impatience.h"

namespace ravel {
namespace {

struct SideBattle : Impatience {
    const NodeData& open(const char* name) {
        game.levels.addLevel(name);
        game.saves.save();
        return game.levels.getLevelDataFile(name);
    }
};

TEST_F(SideBattle, IsRestartedWithTheSameWavesAndPaysItsPrizeOnce) {
    prepareOutpost(game, open("avanpost1"));
    inviteGuest(game, "Hero2");
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
    game.frame();
    waitForBattle();
    EXPECT_TRUE(app.battle()->heroes().getHeroByName("Hero2"));

    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);  // for free, since no wave has come yet
    game.frame();
    waitForBattle();
    EXPECT_TRUE(app.battle()->heroes().getHeroByName("Hero2")) << "restarted before the first wave";
    // A copy, because the battle it comes from is replaced by the restart and its waves are
    // compared with the new ones below.
    const WaveTable waves = app.battle()->setup.balance.enemys;
    EXPECT_EQ(waves.size(), 3);
    // Once a wave has begun, the free restart no longer applies, so the loop below also has to
    // answer a question with "yes" when it appears.
    app.battle()->waves().startNextWave();
    app.battle()->decide(false);
    // The loop stops at the first new screen. The limit of 900 frames keeps a restart that doesn't
    // come from hanging the test.
    screens = 0;
    for (int frame = 0; frame < 900 && screens == 0; ++frame)
        hammer({game.stage.find("yes") ? "yes" : "restartBig"});
    waitForBattle();
    EXPECT_FALSE(app.battle()->isGameOwer());
    EXPECT_EQ(app.battle()->setup.balance.enemys, waves);
    EXPECT_FALSE(app.battle()->heroes().getHeroByName("Hero2"))
        << "an ad lends the hero for one battle";

    // This is a reference, so the same record shows day 1 after the lost battle and day 2 after
    // the won one.
    const NodeRecord& outpost = *game.levels.getLevelData("avanpost1");
    EXPECT_EQ(outpost.day, 1);
    // The energy is returned before the wealth is noted, so it can't be mistaken for a part of the
    // prize.
    returnEnergy(game);
    const Wealth before(game);
    app.battle()->decide(true);
    screens = 0;
    std::optional<Wealth> after;
    for (int frame = 0; frame < 900 && screens == 0; ++frame) {
        hammer({"continueBig"});
        const auto found = afterRestart();
        if (!found || *found == before) continue;
        // The first wealth that differs from `before` must already hold the whole prize, since the
        // later frames are compared with it.
        if (!after) after = found;
        EXPECT_EQ(*found, *after) << frame;
    }
    ASSERT_TRUE(after);
    EXPECT_EQ(outpost.day, 2);
    EXPECT_EQ(Wealth(game), *after);
}

TEST_F(SideBattle, AtTheGateGivesThePickedCardOnceEvenIfThePlayerLeavesBeforePicking) {
    const NodeData& gate = open("timeEvent1");
    visitEvent(game, gate);
    winEvent(game, gate);
    // Noted after the victory, so that only the picked card counts. The 60 frames of input below
    // must add exactly one.
    const Wealth before(game);
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    const std::string card = eventOffer(game, gate).front();
    for (int frame = 0; frame < 300; ++frame) game.frame();  // until the cards can be picked
    for (int frame = 0; frame < 60; ++frame) hammer({card});
    EXPECT_EQ(Wealth(game).cards, before.cards + 1);
    EXPECT_EQ(afterRestart(), Wealth(game));
}

TEST_F(SideBattle, InAnArenaIsRestartedWithoutAQuestionAndPaysItsPrizesOnce) {
    const NodeData& arena = open("survivalLevel1");
    game.levels.getLevelData(arena.name)->wave = 4;
    prepareArena(game, arena);
    // The plan made by `prepareArena` is copied, changed and put into a new pointer before the
    // battle opens. With a record of 4 and a start at wave 10, the first defeat already beats the
    // record.
    BattlePlan late = *game.nextBattle;
    late.startWave = 10;
    game.nextBattle = std::make_shared<BattlePlan>(std::move(late));
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_GAME);
    game.frame();
    // The second round plays the battle that the first one restarted. The record is 10 by then, so
    // the same defeat brings no more cards or gems.
    for (const bool isAgain : {false, true}) {
        waitForBattle();
        const Wealth before(game);
        app.battle()->decide(false);
        screens = 0;
        for (int frame = 0; frame < 900 && screens == 0; ++frame) hammer({"restartBig"});
        EXPECT_EQ(screens, 1);
        // The first restart costs energy and the second leaves it as it was. With 20 energy and a
        // cost of 5, both rounds end with 15.
        EXPECT_EQ(game.data.energy(), before.energy - game.costs.RESTART_LEVEL_ENERGY +
                                          (isAgain ? game.costs.RESTART_LEVEL_ENERGY : 0));
        const Wealth after(game);
        EXPECT_EQ(after.cards + after.gems > before.cards + before.gems, !isAgain);
    }
    EXPECT_EQ(game.levels.getLevelData(arena.name)->wave, 10);
}

TEST_F(SideBattle, OnAnIslandSellsTheEndOfTheWaitOnce) {
    const NodeData& island = open("pudgeIslend1");
    winIsland(game, island);
    game.observer.dispatchEvent(ADD_GEM, 500);
    const Wealth before(game);
    // The price is asked before the menu opens, because the payment ends the wait.
    const int price = islandSkipPrice(game, island);
    game.stage.add<StartPudgeMenu>(game, island);
    for (int frame = 0; frame < 60; ++frame) hammer({"pay"});
    EXPECT_EQ(screens, 1);
    EXPECT_EQ(game.data.gems(), before.gems - price);
    EXPECT_EQ(game.data.energy(), before.energy);
    EXPECT_EQ(islandWait(game, island), 0) << "even if the player still turns back";
}

}  // namespace
}  // namespace ravel
