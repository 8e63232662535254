/*
 * Steps simulated battles tick by tick to check when knight skills start, whom they reach, how
 * long they last and when they come again. Each test builds its own TestBattle, places a knight
 * directly or gets one from a tower, and then alternates between waiting for a condition and
 * comparing health, armour or damage with the unit's data. The waits build on each other: runUntil
 * returns the ticks it took, or -1 if the limit passed first, and the next wait starts from that
 * very tick, so moving a step changes the numbers expected after it.
 */
#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BIRD = 52;

/// Builds a tower of that level on the only spot, and returns its warrior once he stands at his
/// post.
GameUnit& addTowerWithKnight(TestBattle& test, int level) {
    Tower& tower = *test.battle.towerArray()[0];
    tower.setLevel(TowerCard(test.game.cardDefinitions, {.name = "Knight", .level = 9}), level);
    GameUnit& knight = *tower.warriors()[0];
    // These ticks let him walk to his post. Callers place enemies relative to his position, so it
    // has to be settled before they read it.
    test.game.run(90);
    knight.hp = knight.maxHp = DUMMY_HP;
    return knight;
}

TEST(KnightStunSpell, FollowsABlowAndThenReloads) {
    constexpr int SECOND_KNIGHT = 101;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = test.put(SECOND_KNIGHT, TEAM_PLAYER, {510, 390});
    GameUnit& orc = test.walker(ORC, 45);
    // Both need far more health than the fight can cost, because the test spans two casts and a
    // death would end it.
    orc.hp = orc.maxHp = knight.hp = knight.maxHp = 1e5;
    // Without armour the health lost equals the damage dealt, which allows the exact comparison
    // below.
    orc.armor.setBase(0);
    const double reloading = numberOf(knight.data, "KnightStunSpell", "reloading");
    const auto isBashing = [&] { return knight.currentAnim == ANIM_CAST3; };

    ASSERT_GT(test.runUntil(isBashing), reloading / 2);
    const double hpBefore = orc.hp;
    // The blow lands 12 ticks into the animation. The loss since its start has to be the skill's
    // damage alone, so an ordinary blow in between would fail the next check.
    EXPECT_EQ(test.runUntil([&] { return orc.isHaveCast("Stun"); }), 12);
    EXPECT_EQ(hpBefore - orc.hp, numberOf(knight.data, "KnightStunSpell", "damage"));
    // The current animation has to end first, or the next wait would succeed at once. The 70 ticks
    // are added back, so the count runs from the stun.
    test.game.run(70);
    const int ticksToNextCast = 70 + test.runUntil(isBashing);
    EXPECT_GT(ticksToNextCast, reloading);
    EXPECT_LT(ticksToNextCast, reloading + 80);
}

TEST(KnightStunSpell, LetsNoEnemyPastTheKnight) {
    constexpr int SNEAKY_ORC = 42;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = addTowerWithKnight(test, 4);
    for (int number = 1; number <= 12; ++number) {
        const GameUnit& orc = test.walker(SNEAKY_ORC, 30);
        ASSERT_GT(test.runUntil([&] { return orc.isDead; }), 0);
        // Being dead is not enough here: his health must be used up, which shows that he was
        // killed.
        EXPECT_LE(orc.hp, 0) << number;
        test.game.run(60);
        // Refilling his health keeps the wear of twelve fights from adding up and deciding the
        // result.
        knight.hp = DUMMY_HP;
    }
}

TEST(KnightArmorSpell, ProtectsFriendsNearbyWhenAnEnemyIsOnTheGround) {
    constexpr int SIXTH_KNIGHT = 105;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = test.put(SIXTH_KNIGHT, TEAM_PLAYER, {510, 390});
    const GameUnit& near = test.dummy({500, 420}, TEAM_PLAYER, KNIGHT);
    const GameUnit& far = test.dummy({800, 400}, TEAM_PLAYER, KNIGHT);
    const auto isShielded = [&] { return knight.isHaveCast("AddProtection"); };
    test.dummy({520, 440}, TEAM_ENEMY, BIRD);
    // A flyer beside him does not trigger the shield: -1 means that 1000 ticks passed without it.
    EXPECT_EQ(test.runUntil(isShielded, 1000), -1);

    const GameUnit& orc = test.dummy({550, 390});
    ASSERT_GT(test.runUntil(isShielded, 100), 20);
    EXPECT_GT(knight.armor, knight.data.armor);
    EXPECT_GT(near.armor, 0);
    // One sum covers both: the friend is 290 away, too far to be reached, and the orc is near but
    // on the other team.
    EXPECT_EQ(far.armor + orc.armor, 0);
    // The wait starts on the tick when the shield was first seen, and it is gone one tick after
    // its time.
    EXPECT_EQ(test.runUntil([&] { return !isShielded(); }),
              numberOf(knight.data, "KnightArmorSpell", "time") + 1);
    EXPECT_EQ(knight.armor, knight.data.armor);
}

TEST(KnightSwordSpell, HisTowerThrowsHimASwordOfLightningAndThenReloads) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = addTowerWithKnight(test, 4);
    const Tower& tower = *knight.parentTower;
    GameUnit& orc = test.dummy(knight.position() + Vec2{MELEE_DISTANCE, 0});
    const GameUnit& bird = test.dummy(knight.position() + Vec2{20, 0}, TEAM_ENEMY, BIRD);
    const auto hasSword = [&] { return knight.isHaveCast("AddItem"); };
    const double timeOfSword = numberOf(knight.data, "KnightSwordSpell", "time");

    ASSERT_GT(test.runUntil([&] { return tower.coolDown > 0; }, 800), 200);
    EXPECT_TRUE(knight.isHaveCast("AddProtection"));
    // The value is copied at the moment of the throw because the last check needs the full reload,
    // not what is left of it by then.
    const int coolDown = tower.coolDown;
    EXPECT_EQ(test.runUntil(hasSword, 200), 120);
    EXPECT_EQ(knight.damage,
              knight.data.damage + numberOf(knight.data, "KnightSwordSpell", "damage"));
    EXPECT_EQ(test.runUntil([&] { return orc.isHaveCast("StunElectric"); }, 20), 11);
    EXPECT_EQ(bird.hp, DUMMY_HP);
    // The sword was already seen for 11 ticks, so 11 + (time - 10) makes time + 1 in total, as
    // with the shield.
    EXPECT_EQ(test.runUntil([&] { return !hasSword(); }), timeOfSword - 10);
    EXPECT_EQ(knight.damage, knight.data.damage);
    // By now 120 + 11 + (time - 10) ticks have passed since the throw. Waiting at least coolDown -
    // time more puts the next sword no earlier than coolDown + 121 ticks after the first throw.
    EXPECT_GE(test.runUntil(hasSword), coolDown - timeOfSword);
}

TEST(KnightSwordSpell, AnInterruptedKnightDropsThatSwordAndKeepsHisOwn) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = addTowerWithKnight(test, 4);
    const GameUnit& orc = test.dummy(knight.position() + Vec2{MELEE_DISTANCE, 0});
    // The stun must hit while he is raising the sword, before the item and its lightning take
    // effect.
    ASSERT_GT(test.runUntil([&] { return knight.currentAnim == "swordUp"; }, 900), 0);
    knight.addCast("Stun", {.time = 20});
    test.game.run(40);
    EXPECT_FALSE(knight.isHaveCast("AddItem"));
    EXPECT_FALSE(orc.isHaveCast("StunElectric"));
    const auto shownSwords =
        std::ranges::count(knight.mcGuy->shownParts(), "Sword", &BoneSprite::ShownPart::name);
    // One sword remains drawn, his own; two would mean that the thrown one was left in his hand.
    EXPECT_EQ(shownSwords, 1);
}

TEST(WarriorRiseSpell, RevivesAWarriorWhereHeDiedUnlessHisTowerIsSold) {
    for (const bool isSold : {false, true}) {
        TestBattle test(straightRoad(), skills::registerAll);
        GameUnit& knight = addTowerWithKnight(test, 1);
        Tower& tower = *knight.parentTower;
        // A chance of 1 takes luck out of the test, so the sale alone decides whether he rises.
        knight.addSpells(std::array{Record::parse(R"({"name": "WarriorRiseSpell", "chance": 1})")});
        const Vec2 placeOfDeath = knight.position();
        if (isSold)
            tower.sellTower();
        else
            knight.death();
        test.game.run(200);
        EXPECT_EQ(std::ssize(test.battle.manArray()), isSold ? 0 : 1);
        if (!isSold)  // since then he may have gone back to his post
            EXPECT_LT((tower.warriors()[0]->position() - placeOfDeath).length(), MIN_MOVE_DIST);
    }
}

TEST(KnightSplashSpell, HitsAllInFrontOfHimOnTheGroundEvenIfHeDiesMeanwhile) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {500, 400});
    knight.damage.setBase(6);
    knight.addSpells(std::array{Record::parse(
        R"({"name": "KnightSplashSpell", "chance": 1, "crit": 100, "reloading": 1})")});
    const GameUnit& orc = test.dummy({500 + MELEE_DISTANCE, 400});
    const GameUnit& other = test.dummy({560, 430});
    const GameUnit& bird = test.dummy({560, 420}, TEAM_ENEMY, BIRD);
    const GameUnit& behind = test.dummy({440, 400});
    ASSERT_GT(test.runUntil([&] { return knight.currentAnim == ANIM_CAST; }, 300), 0);
    // He dies after the animation has started but before the blow, which must still land within
    // the next 16 ticks.
    knight.death();
    test.game.run(16);
    // Base damage 6 times crit 100 gives 600. Those in front must lose at least that much, while
    // the others may lose less, so smaller damage from elsewhere does not disturb the check.
    constexpr double SPLASH = 6 * 100;
    for (const GameUnit* man : {&orc, &other}) EXPECT_LE(man->hp, DUMMY_HP - SPLASH);
    for (const GameUnit* man : {&bird, &behind}) EXPECT_GT(man->hp, DUMMY_HP - SPLASH);
}

}  // namespace
}  // namespace ravel
