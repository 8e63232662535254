#include "battle/AdsGameHelper.h"
#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "model/Costs.h"
#include "support/Films.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

struct Helper : TestBattle {
    using TestBattle::TestBattle;

    GameUnit& runaway(int pointsLeft, int type = ORC) {
        GameUnit& man = walker(type, battle.way.getWay(1).size() - pointsLeft);
        man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));  // he stands
        return man;
    }
    bool isOffered() { return game.stage.find("help") != nullptr; }
    int helpers() const {
        return static_cast<int>(std::ranges::count_if(battle.manArray(), [](const GameUnit* man) {
            return !man->isDead && man->team == TEAM_PLAYER;
        }));
    }
};
struct Helped : testing::Test, Helper {};

TEST_F(Helped, OnlyWalkersWhoAreAboutToEscapeCallForHelp) {
    AdsGameHelper::start(battle);
    put(ORC, TEAM_ENEMY, {990, 400});  // walks no road
    GameUnit& far = runaway(20);
    game.run(40);
    EXPECT_FALSE(isOffered());
    far.deleteIt();
    GameUnit& near = runaway(19);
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

TEST_F(Helped, ThreeComeTwiceABattleAndLeaveAgain) {
    AdsGameHelper::start(battle);
    GameUnit& enemy = runaway(3);
    enemy.hp = enemy.maxHp = DUMMY_HP;
    for (int use = 1; use <= 2; ++use) {
        const int frames = runUntil([this] { return isOffered(); }, 7300);
        EXPECT_GE(frames, use == 1 ? 0 : 7200 - 960) << use;  // since the last tap
        tapOn("help");
        EXPECT_EQ(helpers(), 0) << "nobody has seen it yet";
        game.run(20);
        ASSERT_TRUE(tapOn("help"));
        EXPECT_EQ(helpers(), 3);
        game.run(30);
        EXPECT_FALSE(isOffered());
        game.run(850);
        EXPECT_EQ(helpers(), 3);
        game.run(80);
        EXPECT_EQ(helpers(), 0);
    }
    EXPECT_EQ(runUntil([this] { return isOffered(); }, 8000), -1);
}

TEST(Help, CanBeCalledToARoadThatEndsUnderCardsOrButtons) {
    for (const Vec2 exit : {Vec2{850, 830}, {950, -70}}) {
        BattleSetup setup = straightRoad();
        for (Vec2& point : setup.field.roads.front())
            point = lerp(SCREEN_CENTRE, exit, point.x / 1000);
        setup.magicCards.assign(3, {"RabitHat", CardKind::Magic});
        Helper test(std::move(setup));
        test.battle.waves().startNextWave();
        test.runaway(3);
        AdsGameHelper::start(test.battle);
        test.game.run(60);
        ASSERT_TRUE(test.tapOn("help"));
        EXPECT_EQ(test.helpers(), 3) << exit.x;
    }
}

TEST(TowerFilm, RaisesATowerOnceForWhoHasSeenIt) {
    for (const AdResult result : {AdResult::Earned, AdResult::Closed}) {
        Films films;
        films.result = result;
        TestGame game{platformWith(films)};
        BattleHost host;
        GameEngine battle(game, game.stage, straightRoad(), host);
        Tower& tower = *battle.towerArray()[0];
        battle.addMoney(1000);
        tower.grade({game.cardDefinitions, {"Knight", CardKind::Defender, 5}}, 1);
        battle.setMoney(0);
        AdsGameHelper helper(battle);
        battle.scope.start(helper.towerAdsLoop());
        game.run(game.costs.NEXT_TOWER_ADS_TIME + 30);
        const Ref<Node> film = game.stage.find("film for a tower");
        ASSERT_TRUE(film);
        const int level = tower.card()->currentLevel;
        for (int tap = 0; tap < 2; ++tap) game.tap(film->localToContent({}));
        game.run(30);
        EXPECT_EQ(tower.card()->currentLevel, level + (result == AdResult::Earned ? 1 : 0));
        EXPECT_EQ(battle.money(), 0);
        EXPECT_FALSE(battle.isPause());
    }
}

}  // namespace
}  // namespace ravel
