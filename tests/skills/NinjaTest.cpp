/*
 * Checks ninja skills on units placed at fixed spots. Passive skills are triggered by dealing or
 * receiving a hit, the beheading by starting the melee animation, and the sudden attack by driving
 * its spell by hand through Caster. Health, money, events and position are then compared, with
 * attention to what happens when a skill is interrupted or could pay twice.
 */
#include "battle/ai/UnitOrders.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "support/Caster.h"

namespace ravel {
namespace {

constexpr int NINJA = 110, BIRD = 52, BOSS = 53;
constexpr Vec2 PLACE{500, 400};

TEST(NinjaFatalitySpell, BeheadsAnEnemyWhomTheNextBlowWouldKillAndPaysOnce) {
    struct Case {
        const char* what;
        int type;
        double hp;
        bool isBeheaded;
    };
    // Low health alone is not enough: the boss has 1 left as well and must keep his head.
    for (const Case& c : {Case{"weak", ORC, 1, true}, Case{"strong", ORC, 100, false},
                          Case{"boss", BOSS, 1, false}}) {
        SCOPED_TRACE(c.what);
        TestBattle test(straightRoad(), skills::registerAll);
        int heads = 0;
        // The scope ends with each round, before the counter that its listener refers to.
        Scope scope(test.battle.scope);
        test.game.observer.addEventListener(scope, HEAD_OFF, [&](GameUnit&) { ++heads; });
        GameUnit& ninja = test.dummy(PLACE, TEAM_PLAYER, NINJA);
        GameUnit& enemy = test.dummy(PLACE + Vec2{MELEE_DISTANCE, 0}, TEAM_ENEMY, c.type);
        enemy.hp = c.hp;
        ninja.currentTarget = &enemy;
        const int money = test.battle.money();
        // Loading this animation starts the blow without waiting for the AI.
        ninja.loadSkin("melee");
        test.game.run(7);
        // Seven ticks in, he has left his place if he is beheading someone, and otherwise still
        // stands there.
        EXPECT_EQ(ninja.position() == PLACE, !c.isBeheaded);
        test.game.run(1);
        if (c.isBeheaded) ninja.setDamage(enemy);  // the normal blow isn't cancelled by the skill
        test.game.run(20);
        EXPECT_EQ(heads, c.isBeheaded ? 1 : 0);
        // The extra blow above hits an enemy who has already been beheaded, and his coins must
        // still be paid just once.
        EXPECT_EQ(test.battle.money() - money, c.isBeheaded ? enemy.coinsCount : 0);
        EXPECT_EQ(ninja.position(), PLACE);
    }
}

TEST(NinjaFatalitySpell, ANinjaWithANewOrderRunsFromWhereHeIs) {
    // The order comes once shortly after the blow has started and once well into it.
    for (const int delay : {2, 16}) {
        SCOPED_TRACE(delay);
        TestBattle test(straightRoad(), skills::registerAll);
        GameUnit& ninja = test.dummy(PLACE, TEAM_PLAYER, NINJA);
        GameUnit& enemy = test.dummy(PLACE + Vec2{MELEE_DISTANCE, 0});
        enemy.hp = 1;
        ninja.currentTarget = &enemy;
        ninja.loadSkin("melee");
        test.game.run(delay);
        moveCommand(ninja, PLACE + Vec2{300, 0}, {});
        test.game.run(3);
        for (int tick = 0; tick < 30; ++tick) {
            const Vec2 before = ninja.position();
            test.game.run(1);
            EXPECT_EQ(ninja.currentAnim, "run");
            // A normal step stays below twice his speed. A jump back to his old place would exceed
            // it.
            EXPECT_LT((ninja.position() - before).length(), 2 * ninja.speed);
        }
    }
}

TEST(NinjaMonetSpell, EveryHitMayPayButItsCriticalDamageDoesNotPayAgain) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& ninja = test.dummy(PLACE, TEAM_PLAYER, NINJA);
    ninja.damage.setBase(7);
    ninja.addSpells(
        std::array{Record::parse(R"({"name": "NinjaMonetSpell", "chance": 1, "count": 3})"),
                   Record::parse(R"({"name": "NinjaCritSpell", "chance": 1, "crit": 100})")});
    GameUnit& orc = test.dummy({550, 400});
    const int money = test.battle.money();
    ninja.setDamage(orc, {.damage = 1});
    // The hit pays 3 once, although the critical skill adds damage of its own to it.
    EXPECT_EQ(test.battle.money() - money, 3);
    // The hit itself takes 1 and the critical part 7 * 100 = 700.
    EXPECT_LE(orc.hp, DUMMY_HP - 1 - 700);
    // With no coins for the kill, the next change in money comes from the skill alone: 3 + 3 = 6.
    orc.coinsCount = 0;
    ninja.setDamage(orc, {.damage = 2 * DUMMY_HP});
    EXPECT_EQ(test.battle.money() - money, 6);
}

TEST(DodgeAttackSpell, ADodgedHitIsReportedButDoesNotHurt) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& ninja = test.dummy(PLACE, TEAM_PLAYER, NINJA);
    ninja.addSpells(std::array{Record::parse(R"({"name": "DodgeAttackSpell", "chance": 1})")});
    int damage = 0;
    Scope scope(test.battle.scope);
    test.game.observer.addEventListener(scope, EVENT_DAMAGE,
                                        [&](const DamageDealt& done) { damage += done.count; });
    const auto countShownFigures = [&] { return ninja.mcGuyContainer->children().size(); };
    const std::size_t before = countShownFigures();
    ninja.haveDemage({.damage = 50});
    EXPECT_EQ(ninja.hp, DUMMY_HP);
    // The event carries the full 50 although his health is untouched, so listeners must not take
    // it for lost health.
    EXPECT_EQ(damage, 50);
    test.game.run(12);
    // The dodge adds a figure for a while, and it has to be gone 32 ticks after the hit.
    EXPECT_GT(countShownFigures(), before);
    test.game.run(20);
    EXPECT_EQ(countShownFigures(), before);
}

TEST(NinjaAttackSpell, AppearsBesideAnEnemyHitsHimTwiceAndReturns) {
    Caster attack(NINJA, R"({"name": "NinjaAttackSpell", "reloading": 60, "crit": 1000})");
    TestBattle& test = attack.test;
    const GameUnit& ninja = attack.man;
    GameUnit& bird = test.dummy({560, 400}, TEAM_ENEMY, BIRD);
    EXPECT_FALSE(attack.becomesReady(100));
    // The flyer alone did not make the spell ready. It is removed so that the orc is the sole
    // target.
    bird.deleteIt();
    GameUnit& orc = test.dummy({580, 400});
    ASSERT_TRUE(attack.becomesReady(1));
    int blows = 0;
    double hp = orc.hp;
    // The spell is executed once per tick until it reports its end. Health is compared with the
    // previous tick, so each drop counts as one blow.
    const int time = test.runUntil([&] {
        if (orc.hp < hp) ++blows;
        hp = orc.hp;
        return attack.spell().execute();
    });
    EXPECT_EQ(blows, 2);
    EXPECT_GT(time, 15);
    EXPECT_EQ(ninja.position(), PLACE);
    EXPECT_EQ(test.runUntil([&] { return attack.spell().isSelect(); }), 61);

    // This second run is broken off halfway: he is beside the orc after 8 ticks, and cancelling
    // must put him back at once and drop the blows still to come.
    attack.spell().execute();
    test.game.run(8);
    EXPECT_EQ(ninja.position(), orc.position() + Vec2(0, 5));
    attack.spell().cancel();
    EXPECT_EQ(ninja.position(), PLACE);
    hp = orc.hp;
    test.game.run(50);
    EXPECT_EQ(orc.hp, hp);
}

}  // namespace
}  // namespace ravel
