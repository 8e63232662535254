/*
 * Checks what surrounds the fighting of a battle: the scenes told before and after it, the reach
 * of the field's pictures on wide screens, the eagle with its gold, and the speakers of a story.
 * Battles are built from a game, a setup and a host and then stepped by ticks. SlowHost keeps the
 * callback that ends a scene, so the test decides how long a scene lasts.
 */
#include "battle/GameScenario.h"
#include "battle/commands/Eagle.h"
#include "support/TestBattle.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

/// Its story's scenes last until the test calls `endScene`.
struct SlowHost : BattleHost {
    std::optional<BattleStory> story() override {
        const auto scene = [this](const char* name) {
            return [this, name](Callback done) {
                startedScenes += name;
                endScene = std::move(done);
            };
        };
        return BattleStory{scene("pre "), scene("after "), "node"};
    }

    std::string startedScenes;
    Callback endScene;
};

TEST(Story, IsToldInEachBattleUntilOneIsWonAndDelaysThatWin) {
    // Game and host are shared by the three battles, so the win in the second one can silence the
    // story in the third.
    TestGame game;
    SlowHost host;
    const auto play = [&](bool isWon) {
        host.startedScenes.clear();
        GameEngine battle(game, game.stage, straightRoad(), host);
        game.run(31);
        host.endScene();
        battle.decide(isWon);
        game.run(200);
        const bool isSceneAfterTheWinShown = host.startedScenes.ends_with("after ");
        // A won battle must not have a result while the scene after it is still running.
        EXPECT_EQ(battle.result().has_value(), !isSceneAfterTheWinShown);
        host.endScene();
        game.run(200);
        EXPECT_TRUE(battle.result());
        return host.startedScenes;
    };
    EXPECT_EQ(play(false), "pre ");
    EXPECT_EQ(play(true), "pre after ");
    EXPECT_EQ(play(true), "");
}

TEST(Fields, ReachToBothEdgesOfTheWidestScreen) {
    TestGame game;
    game.resize(ScreenGeometry::of(3840, 1600));
    BattleHost host;
    BattleSetup setup = straightRoad();
    setup.field = Field::load(shippedFolders().assets, "level5");
    const GameEngine battle(game, game.stage, setup, host);
    const Rect ground = battle.mcBackContainer->contentBounds();
    EXPECT_LE(ground.left, game.screen.left());
    EXPECT_GE(ground.right, game.screen.right());
}

TEST(Groves, HideArrivingEnemiesOnlyOnScreensWiderThanTheFieldsPicture) {
    for (const auto& [width, isWider] : {std::pair(1366, false), {1792, true}}) {
        SCOPED_TRACE(width);
        TestGame game;
        game.resize(ScreenGeometry::of(width, 768));
        BattleHost host;
        BattleSetup setup = straightRoad();
        setup.field = Field::load(shippedFolders().assets, "level5");
        const GameEngine battle(game, game.stage, setup, host);
        const Vec2 newcomer = battle.way.getWay(1).point(0) - Vec2{0, 30};
        const auto covers = [newcomer](const Ref<Node>& grove) {
            return grove->contentBounds().contains(newcomer);
        };
        EXPECT_EQ(std::ranges::any_of(battle.mcMaskContainer->children(), covers), isWider);
    }
}

TEST(GoldBonus, IsAShareOfTheStartMoneyAndPaidWhenTheEagleDropsIt) {
    BattleSetup setup = straightRoad();
    setup.startGoldBonus = 0.5;
    TestBattle test(setup);
    test.battle.addMoney(-150);
    // A start money of 200 leaves 50 after the payment, and the eagle brings half of 200, which
    // makes 150. Half of what is left would make only 75.
    EXPECT_EQ(test.runUntil([&] { return test.battle.money() == 150; }), 122);
}

TEST(Eagle, CanBeCalledBesideTheOneOfTheStartButNotTwice) {
    BattleSetup setup = straightRoad();
    setup.startGoldBonus = 0.5;
    TestBattle test(setup);
    int drops = 0;
    const auto callAnother = [&] { return callEagle(test.battle, {}, [&](Vec2) { ++drops; }); };
    EXPECT_TRUE(callAnother());
    // The refused call must not lead to a drop either, which is why drops ends at 1.
    EXPECT_FALSE(callAnother());
    EXPECT_EQ(test.runUntil([&] { return !isEagleFlying(test.battle); }), 240);
    EXPECT_EQ(drops, 1);
}

TEST(StoryInABattle, HasSpeakersWhoMoveUnlessTheBattleIsPaused) {
    TestBattle test;
    for (const bool isPaused : {false, true}) {
        // The token keeps the battle paused until it is destroyed at the end of this round; an
        // empty one pauses nothing.
        const Token pause = isPaused ? test.battle.pauseGame() : Token();
        const Handle story = test.battle.scope.start(showStory(
            test.game, test.battle.mcMenuContainer, {{.text = "Hm."}}, {.isSimpleText = true}));
        const auto speaker = std::dynamic_pointer_cast<BoneSprite>(test.game.stage.find("helper"));
        ASSERT_TRUE(speaker);
        test.game.run(20);
        EXPECT_EQ(speaker->frame() == 1, isPaused);
        // Otherwise the next round could find this round's speaker under the same name.
        story.cancel();
    }
}

}  // namespace
}  // namespace ravel
