/*
 * Follows tanks through a visit to the battle: they arrive, aim, shoot and leave. The fixture adds
 * a mark to a straight road, and each test creates its tank and then advances the battle by hand.
 * The expectations therefore depend on the sum of all ticks run before them, and changing one step
 * shifts those after it.
 */
#include "levels/Tank.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

BattleSetup withExit() {
    BattleSetup setup = straightRoad();
    setup.field.marks.emplace_back().place = {900, 400};
    return setup;
}

struct Tanks : testing::Test, TestBattle {
    Tanks() : TestBattle(withExit()) {}
    void runTicks(int count) {
        for (int tick = 0; tick < count; ++tick) battle.tick();
    }
};

TEST_F(Tanks, ArriveShootAtTheirEnemiesAndLeave) {
    // The tank will stop at (900, 400), about 73 from this dummy and 400 from the target.
    GameUnit& near = dummy({880, 330});
    GameUnit& friendly = dummy({500, 400}, TEAM_PLAYER);
    GameUnit& target = dummy({500, 400});
    GameUnit& beside = dummy({560, 400});
    const Ref<Tank> tank = createTank(battle);
    EXPECT_EQ(tank->position(), Vec2(1000, 500));
    runTicks(95);
    EXPECT_EQ(tank->position(), Vec2(900, 400));
    EXPECT_EQ(target.hp, DUMMY_HP);
    runTicks(30);
    EXPECT_NEAR(tank->turret(), 270, 10) << "it aims from where it stands";
    const double damage = DUMMY_HP - target.hp;
    EXPECT_GT(damage, 0);
    // The neighbour, 60 away from the target, loses just as much, so a shot hits an area without
    // weakening over that distance.
    EXPECT_EQ(DUMMY_HP - beside.hp, damage);
    EXPECT_EQ(friendly.hp, DUMMY_HP);
    EXPECT_EQ(near.hp, DUMMY_HP) << "too near";
    // 95 + 30 = 125 ticks have passed, so this brings the total to 360.
    runTicks(360 - 125);
    EXPECT_NEAR((DUMMY_HP - target.hp) / damage, 4, 1) << "one shot every two seconds";
    EXPECT_FALSE(tank->isRemoved());
    runTicks(95);
    EXPECT_TRUE(tank->isRemoved());
}

TEST_F(Tanks, LeaveIfThereIsNoEnemyAndNeverDelayTheBattlesEnd) {
    const Ref<Tank> tank = createTank(battle, {.time = 5});
    runTicks(200);
    EXPECT_TRUE(tank->isRemoved());
    createTank(battle);
    runTicks(80);
    battle.decide(true);
    EXPECT_GE(runUntil([&] { return battle.result().has_value(); }), 0);
}

}  // namespace
}  // namespace ravel
