// Checks the skills of dark elves and devils: blades, shields and roots.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "support/EnemySkills.h"

namespace ravel {
namespace {

constexpr int DEVIL = 501, NINJA = 503, WITCH = 504, DARK_KNIGHT = 505, BREWER = 510;

struct DarkElvesTest : EnemySkills {};

TEST_F(DarkElvesTest, ADevilSpinsForAWhileThenRestsAndHurtsEnemiesWhileItWalks) {
    // In ticks the spin lasts 25 * 6 = 150 and the rest 145 * 6 = 870.
    constexpr int STEP = 6, SPIN = 25 * STEP, REST = 145 * STEP;
    GameUnit& devil = test.walker(DEVIL, 20);
    const double normalSpeed = devil.speed;
    EXPECT_FALSE(devil.model->isVisible);
    test.game.run(8);
    EXPECT_TRUE(devil.model->isVisible);
    EXPECT_TRUE(devil.isFlying);
    EXPECT_EQ(devil.speed, 2 * normalSpeed);

    // A slowing effect that begins and ends during the spin must not change the speed for good.
    devil.addCast("Slow", {.time = 10, .count = 2});
    // These 15 ticks outlast the slowing, which takes 10, but end well within the spin, so the
    // doubled speed must be back already.
    test.game.run(15);
    EXPECT_EQ(devil.speed, 2 * normalSpeed);
    const int restOfSpin = test.runUntil([&] { return !devil.isFlying; }, 200);
    EXPECT_LE(restOfSpin, SPIN);
    EXPECT_EQ(devil.speed, normalSpeed);

    // The victim appears only after the spin has ended, so whatever it loses comes from the
    // walking devil. Twelve ticks are two steps of 6, hence two cuts.
    const GameUnit& knight = victim(devil.position().x + 5, 425);
    test.game.run(12);
    EXPECT_EQ(lostHp(knight), 2 * damageOfCut(devil, "Dl_devilSpinSpell"));
    // The condition also moves the devil back each time it is checked. Without that he would walk
    // on during the long wait.
    const auto isSpinningAgain = [&] {
        devil.setPosition({300, 400});  // so that it doesn't reach the end of the road
        return devil.isFlying.get();
    };
    // Twelve ticks of the rest have already gone by with the cuts above, so 870 - 12 = 858 remain,
    // give or take two steps.
    EXPECT_NEAR(test.runUntil(isSpinningAgain, 1000), REST - 12, 12);
}

TEST_F(DarkElvesTest, AKnightRaisesHisShieldWhileHeWalksAndStunsTheEnemyInFront) {
    GameUnit& knight = test.walker(DARK_KNIGHT, 20);
    test.game.run(5);
    EXPECT_GT(knight.armor, knight.data.armor);
    const GameUnit& enemy = victim(knight.position().x + 50);
    // runUntil gives -1 when the condition isn't met in time, so this demands a stun within 30
    // ticks. By then the shield must be down again, and the stun itself takes no health.
    ASSERT_NE(test.runUntil([&] { return enemy.isHaveCast("Stun"); }, 30), -1);
    EXPECT_EQ(knight.armor, knight.data.armor);
    EXPECT_EQ(lostHp(enemy), 0);
}

TEST_F(DarkElvesTest, AKnightsSwordBeheadsEnemiesWithLittleHealth) {
    std::vector<const GameUnit*> beheaded;
    test.game.observer.addEventListener(test.battle.scope, HEAD_OFF,
                                        [&](GameUnit& man) { beheaded.push_back(&man); });
    GameUnit& knight = caster(DARK_KNIGHT);
    // A plain blow of 50 would leave 10, 49 and 51 health, so none of the three could die of it.
    // The deaths of the first two show the limit of 100 at work.
    for (const double hp : {60.0, 99.0, 101.0}) {
        GameUnit& enemy = victim(550);
        enemy.hp = hp;
        knight.setDamage(enemy, {.damage = 50});
        EXPECT_EQ(enemy.isDead, hp < 100) << hp;
        // The count is compared with a bool, so a dead enemy must have been reported exactly once
        // and a living one not at all.
        EXPECT_EQ(std::ranges::count(beheaded, &enemy), enemy.isDead);
    }
}

TEST_F(DarkElvesTest, ANinjaCutsAllAroundHimSevenTimes) {
    const GameUnit& ninja = caster(NINJA);
    const GameUnit& near = victim(500 + MELEE_DISTANCE);
    const GameUnit& behind = victim(460);
    const GameUnit& far = victim(580);
    ASSERT_NE(test.runUntil([&] { return ninja.currentAnim == ANIM_CAST; }, 10), -1);
    constexpr int SWING = 16, BETWEEN_CUTS = 4;
    // The swing and seven cuts take 16 + 7 * 4 = 44 ticks.
    test.game.run(SWING + 7 * BETWEEN_CUTS);
    // Each cut deals a sixth of the damage in the skill's data; the tolerance allows one point for
    // each of the seven cuts.
    EXPECT_NEAR(lostHp(near), 7 * numberOf(ninja.data, "Dl_ninjaSpell", "damage") / 6, 7);
    EXPECT_EQ(lostHp(behind), lostHp(near));
    EXPECT_EQ(lostHp(far), 0);
}

TEST_F(DarkElvesTest, AWitchHoldsAnEnemyWithRootsUnlessHeHasDiedMeanwhile) {
    const GameUnit& witch = caster(WITCH);
    GameUnit& first = victim(650);
    const auto isCasting = [&] { return witch.currentAnim == ANIM_CAST; };
    ASSERT_NE(test.runUntil(isCasting, 600), -1);
    // The target dies when the cast has already begun. The second enemy arrives close to that
    // place, so roots that came up anyway would hurt him or add a figure to the container.
    first.death();
    const GameUnit& second = victim(640);
    const std::size_t figuresBefore = test.battle.mcUnitsContainer->children().size();
    test.game.run(40);
    EXPECT_EQ(lostHp(second), 0);
    // Fewer figures are fine, since the dead enemy's own may vanish meanwhile; more would mean
    // that roots have grown.
    EXPECT_LE(test.battle.mcUnitsContainer->children().size(), figuresBefore)
        << "roots have come for a dead enemy";
    ASSERT_NE(test.runUntil([&] { return second.isHaveCast("Stun"); }, 600), -1);
    EXPECT_GE(lostHp(second), 25);
    // The wait starts at the tick in which the stun was first seen, and the tick that finds it
    // gone is counted too, hence one more than the time in the data.
    EXPECT_EQ(test.runUntil([&] { return !second.isHaveCast("Stun"); }, 300),
              numberOf(witch.data, "Dl_witch_stun_spell", "stun") + 1);
}

TEST_F(DarkElvesTest, EachSkillOfTheBrewerHurtsTheEnemyInFrontOfHim) {
    const struct {
        const char* entry;
        double lostHp;
    } cases[] = {
        {R"({"name": "BManBotleSpell", "reloading": 1, "chance": 1, "damage": 7})", 70},
        {R"({"name": "BManMolotSpell", "reloading": 1, "damage": 500})", 500},
        {R"({"name": "BManStunSpell", "reloading": 1, "damage": 300})", 300},
        {R"({"name": "BManHeelSpell", "damage": 400})", 400},
    };
    // The name lostHp from the row hides the helper of the same name inside this loop, so the loss
    // is worked out by hand below. The values are lower limits, because the brewer has 500 ticks
    // to do more than a single cast. The field is cleared for each row, as all rows share one
    // battle.
    for (const auto& [entry, lostHp] : cases) {
        test.clearField();
        GameUnit& brewer = caster(BREWER);
        brewer.hp = 0.2 * brewer.maxHp;
        brewer.addSpells(std::array{Record::parse(entry)});
        GameUnit& enemy = victim(500 + MELEE_DISTANCE);
        brewer.currentTarget = &enemy;
        test.game.run(500);
        EXPECT_GE(DUMMY_HP - enemy.hp, lostHp) << entry;
    }
}

}  // namespace
}  // namespace ravel
