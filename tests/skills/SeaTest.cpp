// Checks the skills of the sea's enemies.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "support/EnemySkills.h"

namespace ravel {
namespace {

constexpr int BIRD = 52, STAR = 91, OCTOPUS = 92, FISHER = 93, TURTLE = 94, FROG = 95, SHELL = 96;

using SeaTest = EnemySkills;

TEST_F(SeaTest, OtherSeaCreaturesRunFasterOnTheInkOfAnOctopus) {
    GameUnit& octopus = test.dummy({500, 400}, TEAM_ENEMY, OCTOPUS);
    GameUnit& star = test.dummy({530, 430}, TEAM_ENEMY, STAR);
    const double normalSpeed = star.speed;
    const auto isFaster = [&] { return star.speed > normalSpeed; };
    // The lower bound also catches a star that stays slow, since runUntil returns -1 when its
    // limit passes.
    EXPECT_GE(test.runUntil(isFaster, 40), 30);
    EXPECT_EQ(star.speed, 3 * normalSpeed);
    // The wait is longer than ink lasts without its octopus, which is under 400 frames as measured
    // below. Old ink alone couldn't keep the star fast until now.
    test.game.run(400);  // the octopus adds new ink all the time
    EXPECT_TRUE(isFaster());
    star.setPosition({700, 400});
    EXPECT_LE(test.runUntil([&] { return !isFaster(); }, 20), 6);

    star.setPosition({530, 430});
    test.game.run(6);
    octopus.death();
    // Ink outlives its octopus, but not for long: the star has to slow down between 331 and 399
    // frames after the death.
    const int timeOfInkAfterDeath = test.runUntil([&] { return !isFaster(); }, 500);
    EXPECT_GT(timeOfInkAfterDeath, 330);
    EXPECT_LT(timeOfInkAfterDeath, 400);
}

TEST_F(SeaTest, AFishersFliesBiteEnemiesAndHisCorpseExplodes) {
    GameUnit& fisher = test.dummy({500, 400}, TEAM_ENEMY, FISHER);
    GameUnit& knight = victim(520);
    const GameUnit& orc = test.dummy({480, 400});
    // The knight loses full bites in spite of this armor, which shows that armor doesn't weaken
    // them. It goes back to 0 before the blast, whose full damage is expected.
    knight.armor.setBase(100);
    const double bite = numberOf(fisher.data, "PudgePoisonSpell", "damage");
    const double blast = numberOf(fisher.data, "FisherDeathSpell", "damage");
    constexpr int BETWEEN_BITES = 31;
    // These 67 frames hold the bites at about 31 and 62 and end well before a third at 93.
    test.game.run(2 * BETWEEN_BITES + 5);
    EXPECT_EQ(lostHp(knight), 2 * bite);
    EXPECT_EQ(lostHp(orc), 0);

    // Twice the hp of a dummy, so that this one hit surely kills him.
    fisher.haveDemage({.damage = 2 * DUMMY_HP});
    knight.armor.setBase(0);
    // The corpse needs a while to explode: nothing has happened after 122 frames, and the blast
    // has struck by frame 124. It hurts the orc too, though the flies spared him as one of their
    // own side.
    test.game.run(122);
    EXPECT_EQ(lostHp(orc), 0);
    test.game.run(2);
    EXPECT_EQ(lostHp(orc), blast);
    // No more than two bites in total, although 124 frames would have had room for four more: the
    // flies stop when the fisher dies.
    EXPECT_EQ(lostHp(knight), 2 * bite + blast);
}

TEST_F(SeaTest, ATurtleSpinsPastItsEnemiesButStopsForAFight) {
    GameUnit& turtle = test.walker(TURTLE, 40);
    const GameUnit& knight = victim(440, 430);
    EXPECT_NE(test.runUntil([&] { return turtle.currentAnim == ANIM_RUN_FAST; }, 20), -1);
    // Measured once the spin has begun, because the knight may have been cut already.
    const double before = lostHp(knight);
    test.game.run(60);
    // Ten cuts in 60 frames, which is one in 6 frames.
    EXPECT_EQ(lostHp(knight) - before, 10 * damageOfCut(turtle, "TurtleSpinSpell"));
    GameUnit& opponent = victim(turtle.position().x + MELEE_DISTANCE, turtle.position().y);
    // Puts the turtle straight into a fight instead of waiting for the two to meet.
    turtle.currentTarget = &opponent;
    turtle.isInMeleBattle = true;
    ASSERT_NE(test.runUntil([&] { return turtle.currentAnim == ANIM_ATTACK1; }, 100), -1);
    const double lostHpBeforeFight = lostHp(knight);
    // A turtle that went on spinning would cut the knight about five times in this time.
    test.game.run(30);
    EXPECT_EQ(lostHp(knight), lostHpBeforeFight);
    opponent.deleteIt();
    // Far from the knight as well, so that nobody is left to spin at or fight and the plain walk
    // has to return.
    turtle.setPosition({700, 400});
    EXPECT_NE(test.runUntil([&] { return turtle.currentAnim == ANIM_RUN; }, 60), -1);
}

TEST_F(SeaTest, AFrogsAttackDependsOnTheDistanceAndSparesFlyers) {
    const UnitDefinition& data = test.game.roster.getData(FROG);
    // A row holds the skill, the clip it must play, how far away the knight stands, what he loses
    // and the cast he gets. An empty cast means that none is checked.
    const struct {
        const char* skill;
        std::string_view clip;
        double distance, lostHp;
        const char* cast;
    } cases[] = {
        {"FrogBoogerSpell", ANIM_CAST2, MELEE_DISTANCE, 20, "Poison"},
        {"FrogDistSpell", ANIM_CAST, numberOf(data, "FrogDistSpell", "range") - 20,
         numberOf(data, "FrogDistSpell", "damage"), ""},
        {"FrogBottleSpell", ANIM_ATTACK2, numberOf(data, "FrogBottleSpell", "range") - 20,
         numberOf(data, "FrogBottleSpell", "damage"), "AddDamage"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.skill);
        test.clearField();
        GameUnit& frog = test.dummy({500, 400}, TEAM_ENEMY, FROG);
        frog.rotateUnit(1);
        Spell& skill = **std::ranges::find(frog.spells(), row.skill, &Spell::name);
        const auto isReady = [&skill] { return skill.isSelect(); };
        const float place = 500 + static_cast<float>(row.distance);
        // Starts 100 beyond the final place. For a skill tried at its range less 20, that is 80
        // out of reach.
        GameUnit& knight = victim(place + 100);
        knight.magicArmor.setBase(100);  // so that poison does hardly any damage
        // The skill must stay unready for all 1000 frames while the knight is too far away. The
        // wait also lets it reload, so that distance alone decides when he is moved closer.
        EXPECT_EQ(test.runUntil(isReady, 1000), -1);
        knight.setPosition({place, 400});
        const GameUnit& beside = victim(place - 5, 410);
        const GameUnit& bird = test.dummy({place, 405}, TEAM_PLAYER, BIRD);
        ASSERT_TRUE(isReady());
        skill.execute();
        EXPECT_EQ(frog.currentAnim, row.clip);
        test.game.run(56);
        EXPECT_NEAR(lostHp(knight), row.lostHp, 2);
        // At least, not exactly: this one has no magic armor, so poison may take more from him.
        EXPECT_GE(lostHp(beside), row.lostHp);
        EXPECT_EQ(lostHp(bird), 0);
        const bool addsCast = *row.cast != '\0';
        if (addsCast) EXPECT_TRUE(knight.isHaveCast(row.cast));
    }
}

TEST_F(SeaTest, AFrogStillHitsAnEnemyWhoHasLeftThoughAStunInterruptedIt) {
    GameUnit& frog = caster(FROG);
    castOnly(frog);
    GameUnit& knight = victim(640);
    ASSERT_NE(test.runUntil([&] { return frog.currentAnim == ANIM_CAST; }, 2000), -1);
    const double before = lostHp(knight);
    // Comes after the cast has begun but before its damage is dealt. The knight then jumps far out
    // of reach and must still lose the full damage.
    frog.addCast("Stun", {.time = 3});
    knight.setPosition({1200, 400});
    test.game.run(60);
    EXPECT_NEAR(lostHp(knight) - before, numberOf(frog.data, "FrogDistSpell", "damage"), 2);
}

TEST_F(SeaTest, AWoundedShellWalksClosedAndOpensWhenItIsStunned) {
    GameUnit& shell = test.walker(SHELL, 20);
    const double armorWhenClosed = numberOf(shell.data, "ShellSlowSpell", "armor");
    const double shareOfSpeed = numberOf(shell.data, "ShellSlowSpell", "speed");
    test.game.run(10);
    shell.hp = 0.1 * shell.maxHp;
    test.game.run(3);
    EXPECT_EQ(shell.currentAnim, ANIM_RUN_FAST);
    EXPECT_EQ(shell.armor, armorWhenClosed);
    EXPECT_DOUBLE_EQ(shell.speed, shell.data.speed * shareOfSpeed);
    EXPECT_EQ(shell.anim_death.get(), ANIM_DEATH2);

    // The stun must undo the shell's own changes and leave those of others alone. After 5 frames
    // the bonus of 7 lies on the plain armor, after 30 the bonus is over but the stun isn't, and
    // after 50 both are over and the shell is closed again.
    shell.addCast("AddArmor", {.time = 20, .armor = 7});
    shell.addCast("Stun", {.time = 40});
    test.game.run(5);
    EXPECT_EQ(shell.armor, shell.data.armor + 7);
    test.game.run(25);
    EXPECT_EQ(shell.armor, shell.data.armor);
    EXPECT_EQ(shell.speed, shell.data.speed);
    test.game.run(20);
    EXPECT_EQ(shell.armor, armorWhenClosed);
}

TEST_F(SeaTest, NobodyRunsOnTheSpotAfterHisWalkWasInterrupted) {
    const std::pair<const char*, std::function<void(GameUnit&)>> interruptions[]{
        {"a sheep for a while", [](GameUnit& man) { man.addCast("Hex", {.time = 30}); }},
        {"an opponent who vanishes",
         [this](GameUnit& man) {
             GameUnit& knight = victim(man.position().x + 90);
             man.currentTarget = &knight;
             test.game.run(8);
             knight.deleteIt();
         }},
    };
    for (const int type : {TURTLE, SHELL}) {
        for (const auto& [name, interrupt] : interruptions) {
            test.clearField();
            GameUnit& man = test.walker(type, 60);
            // Makes a shell close, as the victim below makes a turtle spin, so both types show the
            // fast clip before they are interrupted.
            man.hp = 0.1 * man.maxHp;
            GameUnit& beside = victim(man.position().x + 30, 450);  // makes a turtle spin
            test.game.run(12);
            EXPECT_EQ(man.currentAnim, ANIM_RUN_FAST) << type;
            interrupt(man);
            test.game.run(20);
            beside.deleteIt();
            // Takes isDead as the sign that he got to the end of his road. One who ran on the spot
            // would use up the 3000 frames, and runUntil would return -1.
            EXPECT_GE(test.runUntil([&] { return man.isDead; }, 3000), 0) << type << ", " << name;
        }
    }
}

}  // namespace
}  // namespace ravel
