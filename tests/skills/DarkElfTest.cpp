/*
 * Fires the dark elf's skills on a small battlefield and checks whom they pick, when they land and
 * how much they take away. Each test builds its own Caster around one skill entry, puts enemies in
 * place, waits with becomesReady and then calls execute, except the last, which starts an ordinary
 * shot and lets the skill join in. The battle moves on only when a test runs the clock, so the
 * expected times are sums of aiming and flight.
 */
#include "services/constants/BattleRules.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int DARK_ELF = 130, BOSS = 53;
constexpr int FLIGHT = 25;  // ticks of an arrow

TEST(DElfPoisonSpell, ChoosesTheHealthiestEnemyWhoIsNotPoisonedYet) {
    Caster archer(DARK_ELF,
                  R"({"name": "DElfPoisonSpell", "reloading": 60, "time": 300, "perDamage": 7})");
    TestBattle& test = archer.test;
    // With three times the health of a dummy this enemy would be the first choice, so only its
    // invisibility can keep the skill from becoming ready.
    GameUnit& hidden = test.dummy({450, 400});
    hidden.hp = hidden.maxHp = 3 * DUMMY_HP;
    hidden.isInvisible.setBase(true);
    EXPECT_FALSE(archer.becomesReady());

    GameUnit& weak = test.dummy({600, 430});
    weak.hp = 1000;
    const GameUnit& strong = test.dummy({600, 350});
    ASSERT_TRUE(archer.becomesReady(1));
    archer.spell().execute();
    EXPECT_EQ(archer.man.leftOrRight(), 1);
    constexpr int AIMING = 23;
    EXPECT_EQ(test.runUntil([&] { return strong.isHaveCast("Poison"); }, 60), AIMING + FLIGHT + 1);
    EXPECT_FALSE(weak.isHaveCast("Poison"));
    // The strong enemy still carries the poison of the first cast, so the second must go to the
    // weak one despite its 1000 health.
    ASSERT_TRUE(archer.becomesReady(100));
    archer.spell().execute();
    test.game.run(50);
    EXPECT_TRUE(weak.isHaveCast("Poison"));
}

TEST(DElfMarkSpell, WeakensAnyEnemyButABoss) {
    Caster archer(DARK_ELF, R"({"name": "DElfMarkSpell", "reloading": 60, "time": 90})");
    TestBattle& test = archer.test;
    test.dummy({600, 400}, TEAM_ENEMY, BOSS);
    EXPECT_FALSE(archer.becomesReady());
    GameUnit& orc = test.dummy({700, 400});
    orc.armor.setBase(60);
    ASSERT_TRUE(archer.becomesReady(1));
    archer.spell().execute();
    // The mark takes 50 points of armor, from 60 down to 10.
    EXPECT_EQ(test.runUntil([&] { return orc.armor == 10; }, 20), 11);
}

TEST(DElfKillSpell, MarksItsTargetUntilItHits) {
    Caster archer(DARK_ELF, R"({"name": "DElfKillSpell", "reloading": 60, "damage": 2000})");
    TestBattle& test = archer.test;
    GameUnit& orc = test.dummy({600, 400});
    orc.armor.setBase(50);
    const auto isMarked = [&] { return orc.getEffect("anim/Target") != nullptr; };
    ASSERT_TRUE(archer.becomesReady());
    archer.spell().execute();
    EXPECT_TRUE(isMarked());
    // No hit will come to take the mark off, so cancelling has to do it.
    archer.spell().cancel();
    EXPECT_FALSE(isMarked());

    ASSERT_TRUE(archer.becomesReady(1));
    archer.spell().execute();
    test.game.run(45);
    EXPECT_TRUE(isMarked());
    test.game.run(10);
    EXPECT_FALSE(isMarked());
    // Armor of 50 halves the blow: 2000 * (1 - 50 / 100) = 1000.
    EXPECT_EQ(DUMMY_HP - orc.hp, 1000);
}

TEST(NearTargetsAttackSpell, ShootsAtOtherEnemiesTogetherWithTheArchersOwnShot) {
    struct Case {
        int others;
        int expectedHits;
    };
    // The target of the archer's own shot uses up one of the five in count, so six others get only
    // four hits, while a single one gets one.
    for (const Case& c : {Case{0, 0}, Case{1, 1}, Case{6, 4}}) {
        SCOPED_TRACE(c.others);
        Caster archer(DARK_ELF, R"({"name": "NearTargetsAttackSpell", "count": 5})");
        TestBattle& test = archer.test;
        GameUnit& target = test.dummy({650, 400});
        archer.man.currentTarget = &target;
        std::vector<GameUnit*> others;
        for (int i = 0; i < c.others; ++i) {
            const float y = i % 2 == 0 ? 330 : 470;
            others.push_back(&test.dummy({600 + 30.F * i, y}));
        }
        const auto countHit = [&others] {
            return std::ranges::count_if(others, [](auto* man) { return man->hp < DUMMY_HP; });
        };
        archer.man.loadSkin("dist");
        // This stops one tick before an arrow can arrive; the 6 ticks after it cover the arrival.
        test.game.run(archer.man.timeToAttack + FLIGHT - 1);
        EXPECT_EQ(countHit(), 0) << "too early";
        test.game.run(6);
        EXPECT_EQ(target.hp, DUMMY_HP);
        EXPECT_EQ(countHit(), c.expectedHits);
    }
}

}  // namespace
}  // namespace ravel
