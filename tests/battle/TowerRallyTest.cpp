#include "battle/BattleKinds.h"
#include "battle/FieldTouches.h"
#include "battle/towers/TowerMenu.h"
#include "battle/towers/TowerRally.h"
#include "services/constants/BattleRules.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

using Phase = Touch::Phase;
constexpr Vec2 GOAL{610, 330};

struct Rally : testing::Test, TestBattle {
    Rally() {
        tower.grade({game.cardDefinitions, {"Knight"}}, 1);
        game.run(150);
        before = *tower.moveToPoint;
    }
    void touch(Phase phase, Vec2 onField, int id = 0) {
        game.stage.touch(phase, id, battle.subBackModel->localToContent(onField));
    }
    void tap(Vec2 onField, int id = 0) {
        touch(Phase::Began, onField, id);
        touch(Phase::Ended, onField, id);
    }
    void dragTo(Vec2 onField) {
        touch(Phase::Began, tower.tapBox().centre());
        touch(Phase::Moved, onField);
        EXPECT_TRUE(tower.rally().isOn());
    }
    GameUnit& knight() { return *tower.warriors()[0]; }

    Tower& tower = *battle.towerArray()[0];
    Vec2 before;
};

TEST_F(Rally, ADragSendsTheWarriorsWhateverASecondFingerDoes) {
    dragTo(GOAL);
    tap({400, 330}, 1);
    EXPECT_EQ(tower.moveToPoint, before);
    battle.mcTopMenuLevel->add<TouchArea>()->swallowTouches();
    touch(Phase::Ended, GOAL);
    game.run(200);
    EXPECT_LT((knight().position() - GOAL).length(), 30);
}

TEST_F(Rally, WhoeverIsStunnedOrHasFallenGoesThereWhenHeCan) {
    const auto arrives = [this] {
        return runUntil([this] { return (knight().position() - GOAL).length() < 30; }, 300) >= 0;
    };
    game.shared<BattleKinds>().casts.add("Stun", [](GameUnit& man, const CastData& data) {
        return std::make_unique<Cast>(man, data.time.value_or(0));
    });
    knight().addCast("Stun", {.time = 30});
    tower.rallyAt(GOAL);
    EXPECT_TRUE(arrives());

    tower.rallyAt(before);
    game.run(200);
    const GameUnit& fallen = knight();
    knight().death();
    tower.rallyAt(GOAL);
    tower.riseMan(fallen);  // where he fell
    EXPECT_TRUE(arrives());
}

TEST_F(Rally, ATappedWarriorWaitsForThePlace) {
    tap(knight().hartPoint());
    EXPECT_TRUE(tower.rally().isOn());
    tap(GOAL);
    EXPECT_LT((*tower.moveToPoint - GOAL).length(), 20);
    tap(tower.tapBox().centre());
    EXPECT_TRUE(tower.menu().isMenuShowed());
    EXPECT_FALSE(tower.rally().isOn());
}

TEST_F(Rally, AnEnemyIsAttackedAndThePointStays) {
    GameUnit& orc = put(ORC, TEAM_ENEMY, GOAL);
    dragTo(orc.hartPoint());
    touch(Phase::Ended, orc.hartPoint());
    EXPECT_LT((knight().pointToStay - GOAL).length(), 1);
    EXPECT_EQ(tower.moveToPoint, before);
    EXPECT_GE(runUntil([&] { return orc.hp < orc.maxHp; }, 300), 0);
}

TEST_F(Rally, AUnitWithoutATowerIsToldOfDragsAndTaps) {
    GameUnit& unit = put(KNIGHT, TEAM_PLAYER, {200, 200});
    std::vector<Vec2> orders;
    int taps = 0;
    battle.touches().unitTapped.connect(
        [&](GameUnit& tapped, const Touch&) { taps += &tapped == &unit; });
    battle.touches().unitDragged.connect([&](GameUnit&, const Touch& touch) {
        if (touch.isEnded()) orders.push_back(touch.point);
    });
    battle.touches().zoom.lookAt({300, 300}, 1.5F);
    tap(unit.hartPoint());
    touch(Phase::Began, unit.hartPoint());
    touch(Phase::Ended, {300, 250});
    EXPECT_EQ(taps, 1);
    ASSERT_EQ(orders.size(), 1);
    EXPECT_LT((orders[0] - Vec2{300, 250}).length(), 1);
}

TEST_F(Rally, APressOnATowerIsNoTapOnTheUnitBeforeIt) {
    const Vec2 edge = tower.tapBox().centre() + Vec2{37, 0};
    GameUnit& unit = put(KNIGHT, TEAM_PLAYER, edge);
    unit.setPosition(edge + unit.position() - unit.hartPoint());
    int orders = 0;
    battle.touches().unitDragged.connect(
        [&](GameUnit&, const Touch& touch) { orders += touch.isEnded(); });
    touch(Phase::Began, edge - Vec2{4, 0});
    touch(Phase::Ended, edge + Vec2{4, 0});
    EXPECT_TRUE(tower.menu().isMenuShowed()) << "the thumb has only rolled off it";
    EXPECT_EQ(orders, 0);
}

TEST_F(Rally, NoOrderComesOfAFarReleaseOrAPause) {
    dragTo({900, 330});
    touch(Phase::Ended, {900, 330});
    dragTo(GOAL);
    battle.showPauseMenu();
    EXPECT_FALSE(tower.rally().isOn());
    touch(Phase::Ended, GOAL);
    EXPECT_EQ(tower.moveToPoint, before);
}

TEST_F(Rally, ASaleInMidDragLeavesNoRallyPoint) {
    dragTo(GOAL);
    tower.sellTower();
    touch(Phase::Ended, GOAL);
    EXPECT_FALSE(tower.moveToPoint);
}

TEST_F(Rally, TheBattleMayEndInMidDrag) {
    dragTo(GOAL);
    battle.decide(false);
    ASSERT_GT(runUntil([&] { return battle.result().has_value(); }), 0);
    touch(Phase::Ended, GOAL);
    EXPECT_FALSE(tower.rally().isOn());
    EXPECT_EQ(tower.moveToPoint, before);
}

}  // namespace
}  // namespace ravel
