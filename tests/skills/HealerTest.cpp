/*
 * Checks the support skills of two healers by playing a small battle and reading the health, speed
 * and casts of the units afterwards. Most tests build a Caster, whose one skill comes from a JSON
 * entry, place friends or enemies beside him, wait until the skill is ready and let the game run
 * on. The order matters: the tests first assert that the skill is not ready, and only then add the
 * units that make it so.
 */
#include "services/constants/BattleRules.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int HEALER = 180;

TEST(SlowSpell, SlowsEveryEnemyThatTheHealerHits) {
    constexpr int THIRD_HEALER = 182;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& healer = test.dummy({500, 400}, TEAM_PLAYER, THIRD_HEALER);
    GameUnit& orc = test.dummy({600, 400});
    orc.speed.setBase(4);
    healer.setDamage(orc);
    // The count of the skill is a divisor here: the speed of 4 becomes 4 / count until the effect
    // ends.
    EXPECT_DOUBLE_EQ(orc.speed, 4 / numberOf(healer.data, "SlowSpell", "count"));
    EXPECT_EQ(test.runUntil([&] { return orc.speed == 4; }),
              numberOf(healer.data, "SlowSpell", "time") + 1);
}

TEST(HealerHealSpell, HealsTheMostWoundedFriend) {
    struct Case {
        const char* hp;
        double before, after;
    };
    // A value below 1 is a share of maxHp, a larger one is plain health. With maxHp 100, "0.6"
    // turns 30 into 90 and would turn 50 into 110, so it stops at 100; "25" turns 50 into 75.
    for (const Case& c : {Case{"0.6", 30, 90}, Case{"0.6", 50, 100}, Case{"25", 50, 75}}) {
        Caster healer(HEALER, R"({"name": "HealerHealSpell", "reloading": 60, "hp": )" +
                                  std::string(c.hp) + "}");
        TestBattle& test = healer.test;
        healer.man.hp /= 2;
        const auto addKnight = [&](Vec2 place, double hp) -> GameUnit& {
            GameUnit& knight = test.dummy(place, TEAM_PLAYER, KNIGHT);
            knight.maxHp = 100;
            knight.hp = hp;
            return knight;
        };
        // Neither knight may trigger the skill: one has full health, the other has 1 left but
        // stands 400 away.
        addKnight({520, 400}, 100);
        addKnight({900, 400}, 1);
        EXPECT_FALSE(healer.becomesReady()) << "he never heals himself";
        const GameUnit& scratched = addKnight({540, 400}, 80);
        GameUnit& wounded = addKnight({560, 400}, c.before);
        ASSERT_TRUE(healer.castWhenReady(1));
        EXPECT_EQ(test.runUntil([&] { return wounded.hp > c.before; }, 50), 16);
        EXPECT_EQ(wounded.hp, c.after);
        EXPECT_EQ(scratched.hp, 80);
    }
}

TEST(HealerHealSpell, IsReadyAgainAtOnceIfItsTargetDied) {
    Caster healer(HEALER, R"({"name": "HealerHealSpell", "reloading": 60})");
    std::vector<GameUnit*> knights;
    for (const int hp : {10, 20}) {
        knights.push_back(&healer.test.dummy({520, 400}, TEAM_PLAYER, KNIGHT));
        knights.back()->hp = hp;
    }
    ASSERT_TRUE(healer.castWhenReady());
    // This knight has 10 health against 20, so he is the chosen target, and he dies before the
    // heal arrives. The long reload of 60 must then not apply.
    knights[0]->death();
    healer.test.game.run(20);
    EXPECT_TRUE(healer.becomesReady(0));
}

TEST(HealerDamageSpell, GivesMoreDamageToNineFriendsButNotToHimself) {
    Caster healer(HEALER,
                  R"({"name": "HealerDamageSpell", "reloading": 60, "time": 240, "damage": 0.2})");
    TestBattle& test = healer.test;
    EXPECT_FALSE(healer.becomesReady());
    std::vector<GameUnit*> knights;
    // All twelve share one spot, so distance cannot explain why only nine are strengthened.
    for (int i = 0; i < 12; ++i) knights.push_back(&test.dummy({520, 400}, TEAM_PLAYER, KNIGHT));
    ASSERT_TRUE(healer.castWhenReady(1));
    const auto countStrengthened = [&] {
        return std::ranges::count_if(knights,
                                     [](GameUnit* man) { return man->isHaveCast("AddDamage"); });
    };
    test.game.run(7);
    EXPECT_EQ(countStrengthened(), 9);
    EXPECT_FALSE(healer.man.isHaveCast("AddDamage"));
}

}  // namespace
}  // namespace ravel
