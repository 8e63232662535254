// Checks the rabbit and the sheep that explode.
#include "support/EnemySkills.h"

namespace ravel {
namespace {

using BurstingTest = EnemySkills;

constexpr int SHEEP = 5, RABBIT = 30, BIRD = 52;

TEST_F(BurstingTest, ARabbitExplodesAtItsFirstBlowOrWhenItDies) {
    for (const bool isKilled : {false, true}) {
        test.clearField();
        GameUnit& rabbit = test.put(RABBIT, TEAM_PLAYER, {500, 400});
        GameUnit& orc = test.walker(ORC, 55);  // the rabbit looks only for enemies who walk a road
        // He must stay within reach of the rabbit, and without armour he loses exactly the damage
        // in the rabbit's data.
        orc.speed.setBase(0);
        orc.hp = orc.maxHp = DUMMY_HP;
        orc.armor.setBase(0);
        const GameUnit& bird = test.dummy({530, 400}, TEAM_ENEMY, BIRD);
        if (isKilled) kill(rabbit);
        // The blast is over once the figure is gone; -1 would mean that this took more than 300
        // ticks.
        ASSERT_NE(test.runUntil([&] { return rabbit.model->isRemoved(); }, 300), -1);
        EXPECT_EQ(lostHp(orc), numberOf(rabbit.data, "RabitSuiside", "damage"));
        EXPECT_EQ(lostHp(bird), 0);
    }
}

TEST_F(BurstingTest, ASheepExplodesAfterItsTimeDeadOrAlive) {
    constexpr int TICKS_BEFORE = 400;
    for (const bool isKilled : {false, true}) {
        test.clearField();
        GameUnit& sheep = test.dummy({500, 400}, TEAM_PLAYER, SHEEP);
        const GameUnit& orc = test.dummy({520, 410});
        // As far from the sheep as the orc is, so only his side can spare him.
        const GameUnit& knight = victim(480, 410);
        test.game.run(TICKS_BEFORE);
        if (isKilled) kill(sheep);
        const double seconds = numberOf(sheep.data, "SheepBangSpell", "time");
        // The count goes on from the 400 ticks already run: a time of 20 would leave 19 * 31 - 400
        // = 189. The same number must hold for both rounds, so a sheep's death neither hastens nor
        // stops the blast.
        const double ticksLeft = (seconds - 1) * 31 - TICKS_BEFORE;
        EXPECT_NEAR(test.runUntil([&] { return orc.hp < DUMMY_HP; }), ticksLeft, 3);
        EXPECT_EQ(lostHp(orc), numberOf(sheep.data, "SheepBangSpell", "damage"));
        EXPECT_EQ(lostHp(knight), 0);
        EXPECT_TRUE(sheep.isDead);
    }
}

}  // namespace
}  // namespace ravel
