// Checks how bosses move and eat, and that their death ends the battle.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BUTCHER = 11, MINOTAUR = 12, DARK_ELF = 14, OGRE = 46, GIANT = 51, BIRD = 52;
constexpr int ORC_BOSS = 53, TREE = 72, CAPTAIN = 98, IMP = 501, DEVIL = 508;

TEST(BossDeaths, ClearTheFieldAndWinTheBattle) {
    const struct {
        // Both are in ticks, and timeToWin counts from the orc's death, not from the boss's: the
        // Minotaur's battle is won about 147 + 121 = 268 ticks after he dies.
        int boss, timeToClear, timeToWin;
    } cases[] = {{DARK_ELF, 66, 11}, {TREE, 66, 11}, {ORC_BOSS, 81, 11}, {MINOTAUR, 147, 121}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.boss);
        TestBattle test(straightRoad(), skills::registerAll);
        GameUnit& boss = test.dummy({500, 400}, TEAM_ENEMY, row.boss);
        const GameUnit& orc = test.dummy({950, 100});
        const GameUnit& knight = test.dummy({500, 500}, TEAM_PLAYER, KNIGHT);
        bool isWon = false;
        test.game.observer.addEventListener(test.game.scope, WIN_EVENT, [&] { isWon = true; });

        boss.haveDemage({.damage = 2 * DUMMY_HP});
        ASSERT_TRUE(boss.isDead);
        // Read only after the boss has died, so his own reward is already in it and the check
        // below shows that the orcs who die with him bring nothing.
        const int money = test.battle.money();
        EXPECT_EQ(test.runUntil([&] { return orc.isDead; }, 400), row.timeToClear);
        EXPECT_EQ(test.battle.money(), money);
        EXPECT_FALSE(knight.isDead);
        EXPECT_NEAR(test.runUntil([&] { return isWon; }, 400), row.timeToWin, 3);
    }
}

TEST(BossDeaths, AMinotaursDeathDoesNotDelayTheNextBattle) {
    TestGame game;
    skills::registerAll(game);
    BattleHost host;
    {
        // The block destroys this battle 10 ticks after the boss's death, in the middle of a
        // sequence that takes the Minotaur 147 ticks to clear the field. Whatever he started must
        // not hold up the next battle, which has to have a result within 200 ticks.
        GameEngine left(game, game.stage, straightRoad(), host);
        GameUnit& boss = *left.createMan({.type = MINOTAUR, .position = {500, 400}});
        boss.haveDemage({.damage = 1e6});
        game.run(10);
    }
    GameEngine next(game, game.stage, straightRoad(), host);
    next.decide(true);
    game.run(200);
    EXPECT_TRUE(next.result());
}

struct BossesTest : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};

    /// Adds a boss who does nothing but use his skills, and looks to the left.
    GameUnit& caster(int type, Vec2 place) {
        GameUnit& man = test.put(type, TEAM_ENEMY, place);
        castOnly(man);
        // Both are set, so he starts at full health; a test that wants to see him heal must lower
        // hp first.
        man.hp = man.maxHp = DUMMY_HP;
        return man;
    }
    GameUnit& knight(Vec2 place) { return test.dummy(place, TEAM_PLAYER, KNIGHT); }
};

TEST_F(BossesTest, TheMinotaurChargesOffTheFieldAndBackAndHitsAllInHisWay) {
    // He charges along y = 440. The orc is 20 away from that line and the knight in the way 30, so
    // both are hit; the knight beside is 40 away and is spared. The orc is on his own side, which
    // does not protect it.
    const GameUnit& boss = caster(MINOTAUR, {512, 440});
    const GameUnit& orc = test.dummy({300, 420});
    const GameUnit& inTheWay = knight({200, 410});
    const GameUnit& beside = knight({300, 480});
    EXPECT_LE(test.runUntil([&] { return boss.position().x < -99; }, 70), 65);
    EXPECT_LE(test.runUntil([&] { return boss.position().x > 511; }, 70), 65);
    // One hit of 9000 on the way out and another on the way back, so each must have lost at least
    // 18000.
    for (const GameUnit* hit : {&orc, &inTheWay}) EXPECT_LE(hit->hp, DUMMY_HP - 2 * 9000);
    EXPECT_EQ(beside.hp, DUMMY_HP);
    test.game.run(300);
    EXPECT_EQ(boss.position().x, 512);
}

TEST_F(BossesTest, NoStunStopsTheMinotaursCharge) {
    for (const int time : {5, 60}) {
        GameUnit& boss = test.put(MINOTAUR, TEAM_ENEMY, {512, 440});
        ASSERT_GE(test.runUntil([&] { return boss.position().x < 400; }, 70), 0);
        // The stun comes when he is already running. He must still leave the field within 60
        // ticks, even under the stun of 60; only the wait for his return is extended by the length
        // of the stun.
        boss.addCast("Stun", {.time = time});
        EXPECT_GE(test.runUntil([&] { return boss.position().x < -99; }, 60), 0) << time;
        EXPECT_GE(test.runUntil([&] { return boss.position().x > 511; }, time + 70), 0) << time;
        // Removed, so that the next round watches a fresh Minotaur from the same place.
        boss.deleteIt();
    }
}

TEST_F(BossesTest, TheMinotaurLeapsOntoADistantEnemyAndFallsDownIfHeDiesInTheAir) {
    GameUnit& boss = caster(MINOTAUR, {300, 600});
    const GameUnit& target = knight({800, 300});
    const GameUnit& orc = test.dummy({830, 300});
    // The top of the field is y = 0, so a negative y means he has left it upwards.
    const auto isInTheAir = [&] { return boss.position().y < 0; };
    const auto reloading = numberOf(boss.data, "MinotaurJumpSpell", "reloading");
    // The first leap may not come before a full reload, hence the lower bound as well as the
    // limit.
    ASSERT_GT(test.runUntil(isInTheAir, static_cast<int>(reloading) + 100), reloading);
    // Half of his leaps lead to his lair first.
    ASSERT_NE(test.runUntil([&] { return target.hp < DUMMY_HP; }), -1);
    EXPECT_EQ(boss.position(), target.position());
    EXPECT_LE(DUMMY_HP - target.hp, 5000);
    // The orc, 30 away from the landing place, takes the full 5000 although it is on his side,
    // while the target loses no more than that.
    EXPECT_EQ(orc.hp, DUMMY_HP - 5000);
    EXPECT_EQ(boss.hp, DUMMY_HP);

    ASSERT_NE(test.runUntil(isInTheAir), -1);
    test.game.run(40);
    boss.haveDemage({.damage = 2 * DUMMY_HP});
    // Dying puts him back on the field at once. The orc's health, unchanged 100 ticks later, shows
    // that this fall does not strike like a landing.
    EXPECT_GT(boss.position().y, 0);
    test.game.run(100);
    EXPECT_EQ(orc.hp, DUMMY_HP - 5000);
}

TEST_F(BossesTest, TheMinotaurStampsWhenSurroundedAndTossesTheEnemyInFrontOfHim) {
    const GameUnit& boss = caster(MINOTAUR, {300, 600});
    const GameUnit& first = knight({320, 600});
    const GameUnit& orc = test.dummy({300, 640});
    // With one knight and an orc next to him he keeps standing: the orc does not count towards
    // being surrounded. The second knight, added below, sets off the stamp, which then hurts the
    // orc as well.
    test.game.run(60);
    EXPECT_EQ(boss.currentAnim, ANIM_STAY);
    const GameUnit& second = knight({280, 580});
    const double damage = numberOf(boss.data, "MinotaurJumpHitSpell", "damage");
    EXPECT_NEAR(test.runUntil([&] { return second.hp < DUMMY_HP; }, 60), 27, 2);
    for (const GameUnit* hit : {&first, &second, &orc}) {
        EXPECT_EQ(hit->hp, DUMMY_HP - damage);
        EXPECT_TRUE(hit->isHaveCast("Stun"));
    }

    // This knight stands 65 to the left, where the boss is looking, and the toss kills him
    // outright. The first one is behind the boss at 320 and survives.
    const GameUnit& third = knight({235, 600});
    EXPECT_NE(test.runUntil([&] { return third.isDead; }, 100), -1);
    EXPECT_FALSE(first.isDead);
}

TEST_F(BossesTest, AGiantsBlowIsFollowedByOneAgainstAllEnemiesAroundHim) {
    // Placed with put and not with caster, because the spell follows an ordinary blow and he
    // therefore has to fight.
    GameUnit& giant = test.put(GIANT, TEAM_ENEMY, {500, 400});
    giant.addSpells(std::array{Record::parse(
        R"({"name": "MinotaurBashSpell", "chance": 101, "damage": 5000, "stun": 60})")});
    GameUnit& enemy = test.put(KNIGHT, TEAM_PLAYER, {500 - MELEE_DISTANCE, 400});
    enemy.hp = enemy.maxHp = DUMMY_HP;
    ASSERT_NE(test.runUntil([&] { return giant.isInMeleBattle; }, 300), -1);
    // The units may have walked before they met, so the bystanders are placed around the spot
    // where the enemy really stands.
    const Vec2 before = enemy.position();
    const GameUnit& other = knight(before + Vec2{10, 20});
    const GameUnit& orc = test.dummy(before + Vec2{10, 0});
    ASSERT_NE(test.runUntil([&] { return giant.currentAnim == ANIM_CAST; }, 300), -1);
    EXPECT_NEAR(test.runUntil([&] { return other.hp < DUMMY_HP; }, 60), 28, 1);
    EXPECT_TRUE(other.isHaveCast("Stun") && enemy.isHaveCast("Stun"));
    EXPECT_LT(enemy.hp, DUMMY_HP - 4000);
    // Unlike the Minotaur's stamp, this blow spares the giant's own side, even an orc only 10 away
    // from the victim.
    EXPECT_EQ(orc.hp, DUMMY_HP);
}

TEST_F(BossesTest, TheButcherPullsAnEnemyCloserAndEatsOfHim) {
    GameUnit& boss = caster(BUTCHER, {700, 400});
    // Leaves room for the healing that is measured at the end.
    boss.hp -= 1000;
    GameUnit& victim = knight({400, 374});
    const GameUnit& near = test.dummy({600, 360});
    ASSERT_NE(test.runUntil([&] { return boss.currentAnim == "hookUp"; }, 200), -1);
    ASSERT_NEAR(test.runUntil([&] { return victim.isHaveCast("Stun"); }, 60), 29, 2);
    ASSERT_NE(test.runUntil([&] { return boss.currentAnim == "eat"; }, 60), -1);
    constexpr float DISTANCE_OF_CATCH = 83;
    // The hook drags the victim along x only, from 400 to 700 - 83 = 617, and his y stays 374. The
    // orc near the path is not moved.
    EXPECT_NEAR(victim.position().x, 700 - DISTANCE_OF_CATCH, 1);
    EXPECT_EQ(victim.position().y, 374);
    EXPECT_EQ(near.position(), Vec2(600, 360));
    // Read after the catch, so that only the bites count from here on.
    const double hpBefore = victim.hp, bite = numberOf(boss.data, "PudgeMeatSpell", "damage");
    const auto hasEaten = [&] {
        // Losing more than two bites means the third has been taken, and standing again means the
        // meal is over.
        return boss.currentAnim == ANIM_STAY && victim.hp < hpBefore - 2 * bite;
    };
    EXPECT_NE(test.runUntil(hasEaten), -1);
    // Three bites, each of which heals him by twice its damage.
    EXPECT_EQ(boss.hp, DUMMY_HP - 1000 + 3 * 2 * bite);
    EXPECT_TRUE(victim.isHaveCast("Stun"));
}

TEST_F(BossesTest, TheButcherPutsHisHookAwayAfterAShortPullToo) {
    const GameUnit& boss = caster(BUTCHER, {700, 400});
    // At 140 from the boss he is dragged only 57 before the distance of 83 is reached, against 217
    // in the test above. The hook must still go through its closing animation.
    knight({560, 374});
    ASSERT_NE(test.runUntil([&] { return boss.currentAnim == "hookUp"; }, 200), -1);
    EXPECT_NE(test.runUntil([&] { return boss.currentAnim == "hookDown"; }, 60), -1);
}

TEST_F(BossesTest, AStunOfTheButcherEndsHisPull) {
    GameUnit& boss = caster(BUTCHER, {700, 400});
    const GameUnit& victim = knight({400, 360});
    ASSERT_NE(test.runUntil([&] { return victim.isHaveCast("Stun"); }, 300), -1);
    // Lets the pull move him a little, so that the place checked below lies between his start and
    // the boss.
    test.game.run(5);
    boss.addCast("Stun", {.time = 20});
    const float place = victim.position().x;
    EXPECT_GT(place, 400);
    // Longer than the boss's stun of 20, so a pull that resumed after it would be noticed.
    test.game.run(30);
    EXPECT_EQ(victim.position().x, place);
}

TEST_F(BossesTest, VictimsOfHeavyUnitsLeaveNoCorpseExceptFlyers) {
    for (const int killer : {OGRE, TREE, DEVIL}) {
        SCOPED_TRACE(killer);
        GameUnit& boss = test.dummy({500, 400}, TEAM_ENEMY, killer);
        // Far below the maximum, so that a heal would show.
        boss.hp = 1000;
        GameUnit& fallen = knight({450, 400});
        GameUnit& bird = test.dummy({450, 400}, TEAM_PLAYER, BIRD);
        GameUnit& hurt = knight({450, 400});
        boss.setDamage(hurt, {.damage = 100});
        // The knight and the flyer both die, but only the knight's model is gone at once; the one
        // who was merely hurt stays alive.
        for (GameUnit* victim : {&fallen, &bird}) boss.setDamage(*victim, {.damage = 1e8});
        EXPECT_TRUE(fallen.model->isRemoved());
        EXPECT_FALSE(bird.model->isRemoved());
        EXPECT_FALSE(hurt.isDead);
        test.game.run(40);
        // Only the devil heals, and by a single share of DUMMY_HP although two victims died.
        const double healed =
            killer == DEVIL ? DUMMY_HP * numberOf(boss.data, "Dl_EatHealSpell", "heal") : 0;
        EXPECT_EQ(boss.hp, 1000 + healed);
    }
}

TEST_F(BossesTest, TheTreeSometimesStopsOnItsWay) {
    const GameUnit& tree = test.walker(TREE);
    const int start = test.runUntil([&] { return !tree.isIdle(); }, 600);
    // The first stop comes when the spell has reloaded once. He then holds his place for at least
    // 10 ticks and later runs on.
    EXPECT_NEAR(start, numberOf(tree.data, "TrentAnimationSpell", "reloading"), 3);
    const Vec2 place = tree.position();
    test.game.run(10);
    EXPECT_EQ(tree.position(), place);
    EXPECT_NE(test.runUntil([&] { return tree.currentAnim == ANIM_RUN; }, 300), -1);
}

TEST_F(BossesTest, TheCaptainMarksHisTargetButDoesNotAlwaysThrow) {
    caster(CAPTAIN, {500, 400});
    GameUnit& enemy = knight({400, 400});
    // Either knight may be marked. They stand about 11 apart, so the health of one is enough to
    // tell whether a bomb fell.
    GameUnit& other = knight({410, 405});
    const auto isMarked = [&] {
        return enemy.getEffect("anim/Danger") || other.getEffect("anim/Danger");
    };
    int bombs = 0, emptyThreats = 0;
    // The choice is random, so this goes on until there were at least one bomb and four empty
    // threats, and it fails if 40 marks do not bring both.
    while (bombs == 0 || emptyThreats < 4) {
        const double hpBefore = enemy.hp;
        ASSERT_NE(test.runUntil(isMarked, 2000), -1);
        ASSERT_NE(test.runUntil([&] { return !isMarked(); }, 100), -1);
        // The mark disappears before the bomb lands, so the health is compared only after this
        // wait.
        test.game.run(35);
        if (enemy.hp < hpBefore)
            ++bombs;
        else
            ++emptyThreats;
        ASSERT_LT(bombs + emptyThreats, 40);
    }
}

TEST_F(BossesTest, TheDevilCallsImpsUnlessHisRoadEndsSoon) {
    const auto hasImp = [&] {
        return std::ranges::any_of(test.battle.manArray(),
                                   [](const GameUnit* unit) { return unit->type == IMP; });
    };
    GameUnit& late = test.walker(DEVIL, 98);
    // Without speed he stays close to the end of his road for all 400 ticks, so the missing imps
    // are due to his place and not to his leaving.
    late.speed.setBase(0);
    EXPECT_EQ(test.runUntil(hasImp, 400), -1);
    // Must go before the second devil comes, so that the imp found below can only be the other
    // one's.
    late.deleteIt();
    const GameUnit& devil = test.walker(DEVIL, 10);
    EXPECT_NE(test.runUntil(hasImp, 400), -1);
    // The imp is the unit added last, so it is at the back of the array; it has to be a bot on the
    // devil's side.
    EXPECT_TRUE(test.battle.manArray().back()->isBot);
    EXPECT_EQ(test.battle.manArray().back()->team, devil.team);
}

}  // namespace
}  // namespace ravel
