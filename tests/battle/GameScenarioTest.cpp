#include "battle/GameScenario.h"
#include "battle/commands/Eagle.h"
#include "support/TestBattle.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

/// Its scenes last until the test lets them go on.
struct SlowHost : BattleHost {
    std::optional<BattleStory> story() override {
        const auto scene = [this](const char* name) {
            return [this, name](Callback done) {
                told += name;
                goOn = std::move(done);
            };
        };
        return BattleStory{scene("pre "), scene("after "), "node"};
    }

    std::string told;
    Callback goOn;
};

TEST(Story, IsToldUntilItsBattleIsWonAndHoldsTheWinBack) {
    TestGame game;
    SlowHost host;
    const auto play = [&](bool isWon) {
        host.told.clear();
        GameEngine battle(game, game.stage, straightRoad(), host);
        game.run(31);
        host.goOn();
        battle.decide(isWon);
        game.run(200);
        EXPECT_EQ(battle.result().has_value(), !host.told.ends_with("after "));
        host.goOn();
        game.run(200);
        EXPECT_TRUE(battle.result());
        return host.told;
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

TEST(Groves, HideWhoComesOnScreensWiderThanTheFieldsPicture) {
    for (const int width : {1366, 1792}) {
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
        EXPECT_EQ(std::ranges::any_of(battle.mcMaskContainer->children(), covers), width == 1792);
    }
}

TEST(GoldBonus, IsReckonedOnTheStartMoneyAndPaidWhenTheEagleDropsIt) {
    BattleSetup setup = straightRoad();
    setup.startGoldBonus = 0.5;
    TestBattle test(setup);
    test.battle.addMoney(-150);
    EXPECT_EQ(test.runUntil([&] { return test.battle.money() == 150; }), 122);
}

TEST(Eagle, ComesOnceAtATimeButForTheOneAtTheStart) {
    BattleSetup setup = straightRoad();
    setup.startGoldBonus = 0.5;
    TestBattle test(setup);
    int drops = 0;
    const auto call = [&] { return callEagle(test.battle, {}, [&](Vec2) { ++drops; }); };
    EXPECT_TRUE(call());
    EXPECT_FALSE(call());
    EXPECT_EQ(test.runUntil([&] { return !isEagleFlying(test.battle); }), 240);
    EXPECT_EQ(drops, 1);
}

TEST(StoryInABattle, HasSpeakersWhoHoldStillWhileItIsPaused) {
    TestBattle test;
    for (const bool isPaused : {false, true}) {
        const Token pause = isPaused ? test.battle.pauseGame() : Token();
        const Handle story = test.battle.scope.start(showStory(
            test.game, test.battle.mcMenuContainer, {{.text = "Hm."}}, {.isSimpleText = true}));
        const auto speaker = std::dynamic_pointer_cast<BoneSprite>(test.game.stage.find("helper"));
        ASSERT_TRUE(speaker);
        test.game.run(20);
        EXPECT_EQ(speaker->frame() == 1, isPaused);
        story.cancel();
    }
}

}  // namespace
}  // namespace ravel
