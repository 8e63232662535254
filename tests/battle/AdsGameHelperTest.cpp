/*
 * Checks the two kinds of help that a player gets for watching a film: fighters on the road and a
 * higher level for a tower. For the first, enemies are placed at a chosen distance from the exit,
 * frames are run and the button is looked for and tapped. The tests share a battle with helpers
 * that place, count and tap. The tower's test builds its own battle, because the result of the
 * film has to be chosen before the game is made.
 */
#include "battle/AdsGameHelper.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "model/Costs.h"
#include "support/Films.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

// Usable by itself, so that a test can pass its own road and cards; the fixture below merely adds
// it to a test.
struct HelpBattle : TestBattle {
    using TestBattle::TestBattle;

    GameUnit& addEnemyBeforeExit(int pointsLeft) {
        // The way is a list of points, and he is put pointsLeft entries before its end.
        GameUnit& man = walker(ORC, battle.way.getWay(1).size() - pointsLeft);
        man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));  // he stands still
        return man;
    }
    bool isOffered() { return game.stage.find("help") != nullptr; }
    int countHelpers() const {
        return static_cast<int>(std::ranges::count_if(battle.manArray(), [](const GameUnit* man) {
            return !man->isDead && man->team == TEAM_PLAYER;
        }));
    }
};
struct HelpForAnAd : testing::Test, HelpBattle {};

TEST_F(HelpForAnAd, IsOfferedOnlyWhileAWalkerIsAboutToEscape) {
    AdsGameHelper::start(battle);
    put(ORC, TEAM_ENEMY, {990, 400});  // an enemy who walks no road
    // With 20 points left he is still too far away; 19, as below, is the first distance that
    // counts.
    GameUnit& far = addEnemyBeforeExit(20);
    game.run(40);
    EXPECT_FALSE(isOffered());
    far.deleteIt();
    GameUnit& near = addEnemyBeforeExit(19);
    // The same place brings no offer while he flies, so landing alone must make the button appear.
    near.isFlying.setBase(true);
    game.run(40);
    EXPECT_FALSE(isOffered());
    near.isFlying.setBase(false);
    game.run(40);
    ASSERT_TRUE(isOffered());
    const Rect visible = game.screen.visible();
    EXPECT_TRUE(visible.contains(game.stage.find("help")->localToContent({})));
    near.deleteIt();
    game.run(40);
    EXPECT_FALSE(isOffered());
}

TEST_F(HelpForAnAd, BringsThreeFightersForAWhileAndTwiceInABattle) {
    AdsGameHelper::start(battle);
    GameUnit& enemy = addEnemyBeforeExit(3);
    // He has to survive the fighters, or there would be no reason for the second offer.
    enemy.hp = enemy.maxHp = DUMMY_HP;
    for (int use = 1; use <= 2; ++use) {
        const int framesWaited = runUntil([this] { return isOffered(); }, 7300);
        // The checks after the tap already use up 30 + 850 + 80 = 960 frames of the 7200, so at
        // least 6240 must remain.
        const int leastWait = use == 1 ? 0 : 7200 - 960;  // counted from the last tap on the button
        // If the button never comes, runUntil gives -1, which fails even the first round.
        EXPECT_GE(framesWaited, leastWait) << use;
        // This tap falls in the very frame in which the button appears and must have no effect;
        // the one 20 frames later counts.
        tapOn("help");
        EXPECT_EQ(countHelpers(), 0) << "the player can't have seen the button yet";
        game.run(20);
        ASSERT_TRUE(tapOn("help"));
        EXPECT_EQ(countHelpers(), 3);
        game.run(30);
        EXPECT_FALSE(isOffered());
        // The fighters are still there 880 frames after the tap and gone after 960.
        game.run(850);
        EXPECT_EQ(countHelpers(), 3);
        game.run(80);
        EXPECT_EQ(countHelpers(), 0);
    }
    // 8000 frames are more than the wait between two uses, so a third offer would have shown up.
    EXPECT_EQ(runUntil([this] { return isOffered(); }, 8000), -1);
}

TEST(HelpOnTheRoad, IsOfferedClearOfCardsAndButtonsAtTheRoadsEnd) {
    for (const Vec2 exit : {Vec2{850, 830}, {950, -70}}) {
        BattleSetup setup = straightRoad();
        // Bends the straight road into a line from the middle of the screen to the exit: a point
        // with x 500 comes to lie halfway.
        for (Vec2& point : setup.field.roads.front())
            point = lerp(SCREEN_CENTRE, exit, point.x / 1000);
        setup.magicCards.assign(3, {"RabitHat", CardKind::Magic});
        HelpBattle test(std::move(setup));
        test.battle.waves().startNextWave();
        test.addEnemyBeforeExit(3);
        AdsGameHelper::start(test.battle);
        test.game.run(60);
        // The tap has to land on the button itself, so it fails if a card or another button lies
        // over it.
        ASSERT_TRUE(test.tapOn("help"));
        EXPECT_EQ(test.countHelpers(), 3) << exit.x;
    }
}

TEST(TowerForAnAd, RaisesATowerByOneLevelIfTheAdWasWatched) {
    for (const AdResult result : {AdResult::Earned, AdResult::Closed}) {
        Films films;
        films.result = result;
        TestGame game{platformWith(films)};
        BattleHost host;
        GameEngine battle(game, game.stage, straightRoad(), host);
        Tower& tower = *battle.towerArray()[0];
        battle.addMoney(1000);
        tower.grade({game.cardDefinitions, {"Knight", CardKind::Defender, 5}}, 1);
        // Without money the level can only come from the film.
        battle.setMoney(0);
        AdsGameHelper helper(battle);
        // Only the loop for towers is started, so the help on the road can't interfere.
        battle.scope.start(helper.towerAdsLoop());
        game.run(game.costs.NEXT_TOWER_ADS_TIME + 30);
        const Ref<Node> adButton = game.stage.find("film for a tower");
        ASSERT_TRUE(adButton);
        const int level = tower.card()->currentLevel;
        // Two taps must still bring one level at most, and none if the film was closed early.
        for (int tap = 0; tap < 2; ++tap) game.tap(adButton->localToContent({}));
        game.run(30);
        EXPECT_EQ(tower.card()->currentLevel, level + (result == AdResult::Earned ? 1 : 0));
        EXPECT_EQ(battle.money(), 0);
        // The battle must go on after the film, whatever its result.
        EXPECT_FALSE(battle.isPause());
    }
}

}  // namespace
}  // namespace ravel
