/*
 * Plays the touches with which a player sends a tower's warriors to a new place, and checks the
 * rally point and the warriors themselves. A drag begins on the tower and gives its order on
 * release, while a tap on a warrior lets the next tap choose the place. Between press and release
 * the drag can be disturbed by a second finger, a pause, a sale or the end of the battle. The
 * fixture remembers the first rally point, so a test can tell that no order was given.
 */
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
        // Gives the warriors time to come out and take their places before a test begins.
        game.run(150);
        oldRallyPoint = *tower.moveToPoint;
    }
    void touchField(Phase phase, Vec2 onField, int id = 0) {
        // Tests give points on the field, but the stage expects them on the screen. The conversion
        // uses the present zoom and position of the field, so it holds after lookAt() too.
        game.stage.touch(phase, id, battle.subBackModel->localToContent(onField));
    }
    void tapField(Vec2 onField, int id = 0) {
        touchField(Phase::Began, onField, id);
        touchField(Phase::Ended, onField, id);
    }
    void dragFromTower(Vec2 onField) {
        // Leaves the finger down, so the caller decides how the drag ends.
        touchField(Phase::Began, tower.tapBox().centre());
        touchField(Phase::Moved, onField);
        EXPECT_TRUE(tower.rally().isOn());
    }
    // Looks him up anew on each call, because a warrior who rises is a new unit in the same place
    // of the array.
    GameUnit& knight() { return *tower.warriors()[0]; }

    Tower& tower = *battle.towerArray()[0];
    Vec2 oldRallyPoint;
};

TEST_F(Rally, ADragSendsTheWarriorsThoughASecondFingerTapsElsewhere) {
    dragFromTower(GOAL);
    tapField({400, 330}, 1);
    // The tap of the second finger has neither ended the drag nor given an order of its own.
    EXPECT_EQ(tower.moveToPoint, oldRallyPoint);
    // A layer that swallows touches now lies on top, but the release must still reach the drag,
    // which began before it was there.
    battle.mcTopMenuLevel->add<TouchArea>()->swallowTouches();
    touchField(Phase::Ended, GOAL);
    game.run(200);
    EXPECT_LT((knight().position() - GOAL).length(), 30);
}

TEST_F(Rally, AStunnedOrDeadWarriorGoesThereAsSoonAsHeCan) {
    const auto arrives = [this] {
        return runUntil([this] { return (knight().position() - GOAL).length() < 30; }, 300) >= 0;
    };
    // The test registers its own stun, so its length comes from the test alone. A cast without a
    // time would last 0 ticks.
    game.shared<BattleKinds>().casts.add("Stun", [](GameUnit& man, const CastData& data) {
        return std::make_unique<Cast>(man, data.time.value_or(0));
    });
    knight().addCast("Stun", {.time = 30});
    tower.rallyAt(GOAL);
    EXPECT_TRUE(arrives());

    tower.rallyAt(oldRallyPoint);
    game.run(200);
    // Keeps hold of the dead man, since knight() stands for his successor once he has risen.
    const GameUnit& fallen = knight();
    knight().death();
    // The order is given while he is dead. The tower must keep it and pass it on to the man who
    // rises.
    tower.rallyAt(GOAL);
    tower.riseMan(fallen);  // he rises where he died
    EXPECT_TRUE(arrives());
}

TEST_F(Rally, ATapOnAWarriorLetsTheNextTapChooseHisPlace) {
    tapField(knight().hartPoint());
    EXPECT_TRUE(tower.rally().isOn());
    tapField(GOAL);
    EXPECT_LT((*tower.moveToPoint - GOAL).length(), 20);
    // The order has ended the choice of a place, so this tap opens the menu of the tower as usual.
    tapField(tower.tapBox().centre());
    EXPECT_TRUE(tower.menu().isMenuShowed());
    EXPECT_FALSE(tower.rally().isOn());
}

TEST_F(Rally, ADragToAnEnemyAttacksHimAndKeepsTheRallyPoint) {
    GameUnit& orc = put(ORC, TEAM_ENEMY, GOAL);
    dragFromTower(orc.hartPoint());
    touchField(Phase::Ended, orc.hartPoint());
    // An attack moves the place of the warrior but not that of the tower, so he has somewhere to
    // return to.
    EXPECT_LT((knight().pointToStay - GOAL).length(), 1);
    EXPECT_EQ(tower.moveToPoint, oldRallyPoint);
    EXPECT_GE(runUntil([&] { return orc.hp < orc.maxHp; }, 300), 0);
}

TEST_F(Rally, DragsAndTapsOfAUnitWithoutATowerAreReported) {
    GameUnit& unit = put(KNIGHT, TEAM_PLAYER, {200, 200});
    std::vector<Vec2> dragGoals;
    int taps = 0;
    battle.touches().unitTapped.connect([&](GameUnit& tapped, const Touch&) {
        // The tower's own warriors use the same signal, so other units are left out.
        if (&tapped == &unit) ++taps;
    });
    battle.touches().unitDragged.connect([&](GameUnit&, const Touch& touch) {
        if (touch.isEnded()) dragGoals.push_back(touch.point);
    });
    // With this zoom a point on the screen differs from the one on the field, so the last check
    // proves that the touch is reported in field coordinates.
    battle.touches().zoom.lookAt({300, 300}, 1.5F);
    tapField(unit.hartPoint());
    touchField(Phase::Began, unit.hartPoint());
    touchField(Phase::Ended, {300, 250});
    EXPECT_EQ(taps, 1);
    ASSERT_EQ(dragGoals.size(), 1);
    EXPECT_LT((dragGoals[0] - Vec2{300, 250}).length(), 1);
}

TEST_F(Rally, APressOnATowerIsNoDragOfTheUnitInFrontOfIt) {
    const Vec2 edge = tower.tapBox().centre() + Vec2{37, 0};
    GameUnit& unit = put(KNIGHT, TEAM_PLAYER, edge);
    const Vec2 heartToFeet = unit.position() - unit.hartPoint();
    // Moves the unit so that its heart, where it would be touched, lies on the edge of the tower's
    // box. put() had placed its feet there.
    unit.setPosition(edge + heartToFeet);
    int drags = 0;
    battle.touches().unitDragged.connect([&](GameUnit&, const Touch& touch) {
        if (touch.isEnded()) ++drags;
    });
    // The finger goes down 33 points from the centre of the tower and up at 41. The press decides,
    // so this remains a tap on the tower.
    touchField(Phase::Began, edge - Vec2{4, 0});
    touchField(Phase::Ended, edge + Vec2{4, 0});
    EXPECT_TRUE(tower.menu().isMenuShowed()) << "the thumb has only rolled off the tower";
    EXPECT_EQ(drags, 0);
}

TEST_F(Rally, AReleaseFarFromTheTowerOrAPauseGivesNoOrder) {
    dragFromTower({900, 330});
    touchField(Phase::Ended, {900, 330});
    dragFromTower(GOAL);
    // The pause must end the drag at once, as the finger is lifted only afterwards and must then
    // have no effect.
    battle.showPauseMenu();
    EXPECT_FALSE(tower.rally().isOn());
    touchField(Phase::Ended, GOAL);
    EXPECT_EQ(tower.moveToPoint, oldRallyPoint);
}

TEST_F(Rally, ATowerSoldDuringADragHasNoRallyPoint) {
    dragFromTower(GOAL);
    // The release comes when the tower has no warriors left to send. It must not bring back a
    // rally point, which is empty after a sale.
    tower.sellTower();
    touchField(Phase::Ended, GOAL);
    EXPECT_FALSE(tower.moveToPoint);
}

TEST_F(Rally, ABattleThatEndsDuringADragGivesNoOrder) {
    dragFromTower(GOAL);
    battle.decide(false);
    // The decision takes some ticks to become a result, so the drag is still going on when the
    // battle ends.
    ASSERT_GT(runUntil([&] { return battle.result().has_value(); }), 0);
    touchField(Phase::Ended, GOAL);
    EXPECT_FALSE(tower.rally().isOn());
    EXPECT_EQ(tower.moveToPoint, oldRallyPoint);
}

}  // namespace
}  // namespace ravel
