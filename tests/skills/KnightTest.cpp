#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BIRD = 52;

/// A tower of that level on the only spot, whose warrior stands at his post.
GameUnit& fieldKnight(TestBattle& test, int level) {
    Tower& tower = *test.battle.towerArray()[0];
    tower.setLevel(TowerCard(test.game.cardDefinitions, {.name = "Knight", .level = 9}), level);
    GameUnit& knight = *tower.warriors()[0];
    test.game.run(90);
    knight.hp = knight.maxHp = DUMMY_HP;
    return knight;
}

TEST(KnightStunSpell, FollowsASwingAndThenReloads) {
    constexpr int SECOND_KNIGHT = 101;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = test.put(SECOND_KNIGHT, TEAM_PLAYER, {510, 390});
    GameUnit& orc = test.walker(ORC, 45);
    orc.hp = orc.maxHp = knight.hp = knight.maxHp = 1e5;
    orc.armor.setBase(0);
    const double reloading = numberOf(knight.data, "KnightStunSpell", "reloading");
    const auto isBashing = [&] { return knight.currentAnim == ANIM_CAST3; };

    ASSERT_GT(test.runUntil(isBashing), reloading / 2);
    const double before = orc.hp;
    EXPECT_EQ(test.runUntil([&] { return orc.isHaveCast("Stun"); }), 12);
    EXPECT_EQ(before - orc.hp, numberOf(knight.data, "KnightStunSpell", "damage"));
    test.game.run(70);
    const int rest = 70 + test.runUntil(isBashing);
    EXPECT_GT(rest, reloading);
    EXPECT_LT(rest, reloading + 80);
}

TEST(KnightStunSpell, LetsNobodyPast) {
    constexpr int SNEAKY_ORC = 42;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = fieldKnight(test, 4);
    for (int number = 0; number < 12; ++number) {
        const GameUnit& orc = test.walker(SNEAKY_ORC, 30);
        ASSERT_GT(test.runUntil([&] { return orc.isDead; }), 0);
        EXPECT_LE(orc.hp, 0) << number;
        test.game.run(60);
        knight.hp = DUMMY_HP;
    }
}

TEST(KnightArmorSpell, ShieldsTheFriendsAroundHimOnceAnEnemyIsOnTheGround) {
    constexpr int SIXTH_KNIGHT = 105;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = test.put(SIXTH_KNIGHT, TEAM_PLAYER, {510, 390});
    const GameUnit& near = test.dummy({500, 420}, TEAM_PLAYER, KNIGHT);
    const GameUnit& far = test.dummy({800, 400}, TEAM_PLAYER, KNIGHT);
    const auto isShielded = [&] { return knight.isHaveCast("AddProtection"); };
    test.dummy({520, 440}, TEAM_ENEMY, BIRD);
    EXPECT_EQ(test.runUntil(isShielded, 1000), -1);

    const GameUnit& orc = test.dummy({550, 390});
    ASSERT_GT(test.runUntil(isShielded, 100), 20);
    EXPECT_GT(knight.armor, knight.data.armor);
    EXPECT_GT(near.armor, 0);
    EXPECT_EQ(far.armor + orc.armor, 0);
    EXPECT_EQ(test.runUntil([&] { return !isShielded(); }),
              numberOf(knight.data, "KnightArmorSpell", "time") + 1);
    EXPECT_EQ(knight.armor, knight.data.armor);
}

TEST(KnightSwordSpell, HisTowerThrowsASwordThatStrikesWithLightningAndThenHasToRest) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = fieldKnight(test, 4);
    const Tower& tower = *knight.parentTower;
    GameUnit& orc = test.dummy(knight.position() + Vec2{MELEE_DISTANCE, 0});
    const GameUnit& bird = test.dummy(knight.position() + Vec2{20, 0}, TEAM_ENEMY, BIRD);
    const auto hasSword = [&] { return knight.isHaveCast("AddItem"); };
    const double time = numberOf(knight.data, "KnightSwordSpell", "time");

    ASSERT_GT(test.runUntil([&] { return tower.coolDown > 0; }, 800), 200);
    EXPECT_TRUE(knight.isHaveCast("AddProtection"));
    const int rest = tower.coolDown;
    EXPECT_EQ(test.runUntil(hasSword, 200), 120);
    EXPECT_EQ(knight.damage,
              knight.data.damage + numberOf(knight.data, "KnightSwordSpell", "damage"));
    EXPECT_EQ(test.runUntil([&] { return orc.isHaveCast("StunElectric"); }, 20), 11);
    EXPECT_EQ(bird.hp, DUMMY_HP);
    EXPECT_EQ(test.runUntil([&] { return !hasSword(); }), time - 10);
    EXPECT_EQ(knight.damage, knight.data.damage);
    EXPECT_GE(test.runUntil(hasSword), rest - time);
}

TEST(KnightSwordSpell, AnOrderLetsTheSwordFallAndGivesHimHisOwnBack) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = fieldKnight(test, 4);
    const GameUnit& orc = test.dummy(knight.position() + Vec2{MELEE_DISTANCE, 0});
    ASSERT_GT(test.runUntil([&] { return knight.currentAnim == "swordUp"; }, 900), 0);
    knight.addCast("Stun", {.time = 20});
    test.game.run(40);
    EXPECT_FALSE(knight.isHaveCast("AddItem"));
    EXPECT_FALSE(orc.isHaveCast("StunElectric"));
    EXPECT_EQ(std::ranges::count(knight.mcGuy->shownParts(), "Sword", &BoneSprite::ShownPart::name),
              1);
}

TEST(WarriorRiseSpell, RaisesHimWhereHeFellButNotAfterASale) {
    for (const bool isSold : {false, true}) {
        TestBattle test(straightRoad(), skills::registerAll);
        GameUnit& knight = fieldKnight(test, 1);
        Tower& tower = *knight.parentTower;
        knight.addSpells(std::array{Record::parse(R"({"name": "WarriorRiseSpell", "chance": 1})")});
        const Vec2 place = knight.position();
        isSold ? tower.sellTower() : knight.death();
        test.game.run(200);
        EXPECT_EQ(std::ssize(test.battle.manArray()), isSold ? 0 : 1);
        if (!isSold)  // from there he may have gone back to his post
            EXPECT_LT((tower.warriors()[0]->position() - place).length(), MIN_MOVE_DIST);
    }
}

TEST(KnightSplashSpell, HitsAllBeforeHimOnTheGroundEvenIfHeFallsMeanwhile) {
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
    knight.death();
    test.game.run(16);
    for (const GameUnit* man : {&orc, &other}) EXPECT_LE(man->hp, DUMMY_HP - 600);
    for (const GameUnit* man : {&bird, &behind}) EXPECT_GT(man->hp, DUMMY_HP - 600);
}

}  // namespace
}  // namespace ravel
