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
    void ticks(int count) {
        for (; count > 0; --count) battle.tick();
    }
};

TEST_F(Tanks, DriveUpShellTheirEnemiesAndLeave) {
    GameUnit& near = dummy({880, 330});
    GameUnit& friendly = dummy({500, 400}, TEAM_PLAYER);
    GameUnit& target = dummy({500, 400});
    GameUnit& beside = dummy({560, 400});
    const Ref<Tank> tank = createTank(battle);
    EXPECT_EQ(tank->position(), Vec2(1000, 500));
    ticks(95);
    EXPECT_EQ(tank->position(), Vec2(900, 400));
    EXPECT_EQ(target.hp, DUMMY_HP);
    ticks(30);
    EXPECT_NEAR(tank->turret(), 270, 10) << "it aims from where it stands";
    const double damage = DUMMY_HP - target.hp;
    EXPECT_GT(damage, 0);
    EXPECT_EQ(DUMMY_HP - beside.hp, damage);
    EXPECT_EQ(friendly.hp, DUMMY_HP);
    EXPECT_EQ(near.hp, DUMMY_HP) << "too near";
    ticks(360 - 125);
    EXPECT_NEAR((DUMMY_HP - target.hp) / damage, 4, 1) << "one shot every two seconds";
    EXPECT_FALSE(tank->isRemoved());
    ticks(95);
    EXPECT_TRUE(tank->isRemoved());
}

TEST_F(Tanks, WaitForSomebodyToShellAndNeverStopTheBattle) {
    const Ref<Tank> tank = createTank(battle, {.time = 5});
    ticks(200);
    EXPECT_TRUE(tank->isRemoved());
    createTank(battle);
    ticks(80);
    battle.decide(true);
    EXPECT_GE(runUntil([&] { return battle.result().has_value(); }), 0);
}

}  // namespace
}  // namespace ravel
