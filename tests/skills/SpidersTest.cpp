// Checks the bites, eggs and deaths of spiders.
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "support/EnemySkills.h"

namespace ravel {
namespace {

constexpr int SMALL = 81, MOTHER = 82, ALIEN = 83, SMALL_GREEN = 84, GREEN = 85, BROWN = 87;

using SpidersTest = EnemySkills;

TEST_F(SpidersTest, ASmallOneBitesOnceAndVanishesWithoutCountingAsAKill) {
    int deaths = 0;
    // Takes whatever arguments the event brings, since just the number of events matters.
    test.game.observer.addEventListener(test.battle.scope, MONSTER_DIE,
                                        [&](auto&&...) { ++deaths; });
    const int money = test.battle.money();
    GameUnit& spider = test.walker(SMALL, 50);
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {550, 400});
    // He mustn't kill the spider, as a kill might count and pay. His hp is raised so that he
    // outlives the bite.
    knight.damage.setBase(0);
    knight.hp = knight.maxHp = DUMMY_HP;
    ASSERT_NE(test.runUntil([&] { return spider.isDead; }, 400), -1);
    EXPECT_GT(lostHp(knight), 0);
    // Leaves room for one bite but not for two: at a damage of 8 the limit would be 11, while two
    // full bites take 16.
    EXPECT_LE(lostHp(knight), 1.25 * spider.data.damage + 1);
    EXPECT_EQ(deaths, 0);
    EXPECT_EQ(test.battle.money(), money);
}

TEST_F(SpidersTest, AnEggHatchesEvenIfItsMotherHasDied) {
    GameUnit& mother = test.walker(MOTHER, 50);
    mother.speed.setBase(0);
    ASSERT_NE(test.runUntil([&] { return mother.currentAnim == ANIM_CAST; }, 610), -1);
    constexpr int TICKS_TO_EGG = 10, TICKS_OF_EGG = 60 + 38, TICKS_BEFORE_DEATH = 20;
    // Neither the stun nor the death 20 ticks later may stop the egg, once the mother has begun to
    // lay it.
    mother.addCast("Stun", {.time = 30});
    test.game.run(TICKS_BEFORE_DEATH);
    mother.death();
    EXPECT_EQ(count(SMALL), 0);
    const double eggs = numberOf(mother.data, "SpiderEggSpell", "count");
    // Counted from her death: 10 + 98 - 20 = 88 ticks, give or take 4.
    EXPECT_NEAR(test.runUntil([&] { return count(SMALL) == eggs; }, 200),
                TICKS_TO_EGG + TICKS_OF_EGG - TICKS_BEFORE_DEATH, 4);
    EXPECT_EQ(test.battle.manArray().back()->team, TEAM_ENEMY);
}

TEST_F(SpidersTest, SmallSpidersComeOutOfDeadGreenSpidersAndOfAnAliensVictims) {
    GameUnit& green = test.walker(GREEN, 50);
    kill(green);
    test.game.run(7);
    EXPECT_EQ(count(SMALL_GREEN), numberOf(green.data, "SpiderDeathSpell", "count"));

    GameUnit& alien = test.dummy({300, 400}, TEAM_ENEMY, ALIEN);
    GameUnit& knight = victim(340);
    // One hit is enough to mark the knight. The alien dies before him, so the mark must outlive
    // the one who made it.
    alien.setDamage(knight);
    alien.death();
    kill(knight);
    test.game.run(7);
    EXPECT_EQ(count(SMALL), numberOf(alien.data, "ParasiteSpell", "count"));
}

TEST_F(SpidersTest, AnExplodingBrownSpiderMakesOthersExplode) {
    GameUnit& first = test.dummy({500, 400}, TEAM_ENEMY, BROWN);
    GameUnit& second = test.dummy({530, 400}, TEAM_ENEMY, BROWN);
    // Weak enough to die from the first blast.
    second.hp = 10;
    const GameUnit& friendly = test.dummy({480, 410});
    // Stands 80 from the first spider but 50 from the second, whose explosion can reach him. No
    // frames run, so the whole chain happens during the kill.
    const GameUnit& far = victim(580, 410);
    kill(first);
    EXPECT_TRUE(first.isDead && second.isDead);
    EXPECT_GE(lostHp(friendly), first.data.damage);
    EXPECT_GE(lostHp(far), first.data.damage);
}

}  // namespace
}  // namespace ravel
