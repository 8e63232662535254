// Checks the skills that cards give to a unit: effects of its blows, thorns, staffs, books and
// bombs.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BIRD = 52, ORC_BOSS = 53, ZOMBIE = 4;
constexpr int MAGE = 1004, PALADIN = 1005, HEROINE = 1006;

struct ItemsTest : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};

    static void giveSkill(GameUnit& man, const std::string& entry) {
        man.addSpells(std::array{Record::parse(entry)});
    }
    /// Adds a hero with his normal AI, but with too much health to die.
    GameUnit& addStrongHero(int type, const std::string& entry) {
        GameUnit& man = test.put(type, TEAM_PLAYER, {500, 400});
        // Both values are raised, so that a test can set his health as a share of DUMMY_HP and the
        // skills see the same share.
        man.hp = man.maxHp = DUMMY_HP;
        giveSkill(man, entry);
        return man;
    }
};

TEST_F(ItemsTest, SomeCardsMakeHitsPoisonBleedStunOrBurn) {
    const struct {
        const char* entry;
        const char* cast;
        bool isOnFlyers;
        double extraDamage;  ///< beside that of the status effect
    } cases[] = {
        {R"({"name": "PoisonAttackSpell", "perDamage": 5})", "Poison", true, 0},
        {R"({"name": "PasivBloodSpell", "chance": 1})", "Blood", false, 0},
        {R"({"name": "PasivStunEllSpell", "chance": 1, "stun": 30})", "StunElectric", false, 0},
        {R"({"name": "FireAttackSpell", "perDamage": 5, "damage": 14})", "Fire", true, 14},
        {R"({"name": "FireAttackSpell", "damage": 14, "chance": 0})", "", false, 14},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.entry);
        test.clearField();
        GameUnit& knight = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
        giveSkill(knight, row.entry);
        GameUnit& orc = test.dummy({540, 400});
        GameUnit& bird = test.dummy({540, 400}, TEAM_ENEMY, BIRD);
        // Otherwise an immunity could hide whether the skill itself spares flyers.
        bird.immunity.clear();
        for (GameUnit* target : {&orc, &bird}) knight.setDamage(*target, {.damage = 10});
        EXPECT_EQ(orc.isHaveCast(row.cast), *row.cast != '\0');
        EXPECT_EQ(bird.isHaveCast(row.cast), row.isOnFlyers);
        // Read right after the hit, with no step of the game between, so poison, bleeding and fire
        // have had no time to hurt. For the fire rows the loss is 10 + 14 = 24.
        EXPECT_EQ(orc.hp, DUMMY_HP - 10 - row.extraDamage);
    }
}

TEST_F(ItemsTest, AVampireIsHealedByHisHits) {
    constexpr double MISSING_HP = 1000;
    // A value of 1 or more is plain health, so "5" heals exactly 5. A smaller one is a share of
    // the knight's own damage, not of the hit: the hit below does 1, yet 0.5 of his base damage of
    // 100 heals at least 50. The upper bound leaves room for a stronger blow.
    for (const auto& [vampire, least, most] : {std::tuple{"5", 5, 5}, {"0.5", 50, 63}}) {
        GameUnit& knight = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
        knight.damage.setBase(100);
        // The missing health must exceed the largest heal, or the limit at maxHp would cut it
        // short.
        knight.hp -= MISSING_HP;
        giveSkill(knight, R"({"name": "PasivVampiricSpell", "chance": 1, "vampire": )" +
                              std::string(vampire) + "}");
        knight.setDamage(test.dummy({540, 400}), {.damage = 1});
        const double healed = knight.hp - (DUMMY_HP - MISSING_HP);
        EXPECT_GE(healed, least);
        EXPECT_LE(healed, most);
    }
}

TEST_F(ItemsTest, ThornsReturnDamageToEnemiesNearby) {
    GameUnit& knight = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
    giveSkill(knight, R"({"name": "SpikeSpell", "coef": 0.15, "range": 80})");
    const GameUnit& near = test.dummy({560, 400});
    const GameUnit& far = test.dummy({600, 400});
    const struct {
        Hit hit;
        // A physical hit of 100 returns 100 * 0.15 = 15. A hit of 6 gives 0.9, which is less than
        // one point and returns nothing, and a hit of 2000 is too strong to be returned at all.
        // Damage that was itself returned must not come back again, or two units with thorns would
        // go on hurting each other.
        double returnedDamage;
    } cases[] = {{{.damage = 100, .damageType = DamageType::PHYS}, 15},
                 {{.damage = 6, .damageType = DamageType::PHYS}, 0},
                 {{.damage = 2000, .damageType = DamageType::PHYS}, 0},
                 {{.damage = 100, .damageType = DamageType::MAGIC}, 0},
                 {{.damage = 100, .damageType = DamageType::PHYS, .subType = SubType::RETURN}, 0}};
    for (const auto& row : cases) {
        const double enemyHpBefore = near.hp, knightHpBefore = knight.hp;
        // The hit names no attacker, so the thorns hurt whoever is near: the orc at 60 is within
        // the range of 80, the one at 100 is not. The knight himself always takes the full hit.
        knight.haveDemage(row.hit);
        EXPECT_EQ(enemyHpBefore - near.hp, row.returnedDamage);
        EXPECT_EQ(knightHpBefore - knight.hp, row.hit.damage);
    }
    EXPECT_EQ(far.hp, DUMMY_HP);
}

TEST_F(ItemsTest, PoisonNeverHarmsAUnitThatBlocksIt) {
    GameUnit& knight = test.dummy({500, 400}, TEAM_PLAYER, KNIGHT);
    giveSkill(knight, R"({"name": "PoisonBlockSpell", "armor": 10})");
    // Unblocked, 50 for each tick would be seen long before the 100 steps are over.
    knight.addCast("Poison", {.time = 300, .perDamage = 50});
    test.game.run(100);
    EXPECT_EQ(knight.hp, DUMMY_HP);
}

TEST_F(ItemsTest, SomeSwingsHitNeighboursButNobodyBehind) {
    const struct {
        const char* entry;
        bool isOnOthers;
    } cases[] = {
        {R"({"name": "PasivDamageChanceSpell", "damage": 1000})", false},
        {R"({"name": "PasivSplashSpell", "damage": 1000})", true},
        {R"({"name": "PasivMultyLightSpell", "damage": 2000, "count": 2})", true},
        {R"({"name": "PandaCritSpell", "chance": 1, "crit": 1000})", false},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.entry);
        test.clearField();
        // He needs his normal AI here, because the skills work through swings that he makes
        // himself.
        GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {500, 400});
        giveSkill(knight, row.entry);
        const GameUnit& orc = test.dummy({500 + MELEE_DISTANCE, 400});
        const GameUnit& other = test.dummy({560, 425});
        const GameUnit& behind = test.dummy({500 - MELEE_DISTANCE, 400});
        // The bonus of 1000 or more is far above a knight's usual blow, so the loss tells a
        // special swing from a plain one. The 10 steps that follow give the neighbour time to be
        // hit as well.
        EXPECT_NE(test.runUntil([&] { return orc.hp <= DUMMY_HP - 1000; }, 300), -1);
        test.game.run(10);
        EXPECT_EQ(other.hp <= DUMMY_HP - 1000, row.isOnOthers);
        EXPECT_EQ(behind.hp, DUMMY_HP);
    }
}

TEST_F(ItemsTest, LightningReachesEnemiesAnywhereOnTheField) {
    GameUnit& knight = test.dummy({100, 100}, TEAM_PLAYER, KNIGHT);
    giveSkill(knight, R"({"name": "PasivLightSpell", "damage": 40, "reloading": 60})");
    const GameUnit& orc = test.dummy({1000, 700});
    EXPECT_NE(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 70), -1);
    // The first strike has already taken 40, so this waits for the second one, which comes one
    // step after the reload of 60.
    EXPECT_EQ(test.runUntil([&] { return orc.hp < DUMMY_HP - 40; }, 70), 61);
}

TEST_F(ItemsTest, AStaffHealsTheMostWounded) {
    GameUnit& mage = addStrongHero(
        MAGE,
        R"({"name": "HealUnitsSpell", "hp": 0.1, "hpLevel": 0.8, "count": 1, "reloading": 60})");
    GameUnit& scratched = test.dummy({520, 400}, TEAM_PLAYER, KNIGHT);
    GameUnit& hurt = test.dummy({480, 400}, TEAM_PLAYER, KNIGHT);
    scratched.hp = 0.8 * DUMMY_HP;
    mage.hp = 0.1 * DUMMY_HP;
    // Nobody qualifies yet: the knight at exactly 0.8 is not below the limit, and the mage does
    // not count himself although he has only a tenth of his health.
    EXPECT_EQ(test.runUntil([&] { return mage.currentAnim == "castStaff"; }, 100), -1);
    hurt.hp = 0.5 * DUMMY_HP;
    ASSERT_NE(test.runUntil([&] { return hurt.hp > 0.5 * DUMMY_HP; }, 60), -1);
    // The heal is a share of maxHp: 0.5 + 0.1 = 0.6.
    EXPECT_EQ(hurt.hp, 0.6 * DUMMY_HP);
    EXPECT_EQ(scratched.hp, 0.8 * DUMMY_HP);
}

TEST_F(ItemsTest, ABookSummonsZombiesForAWhile) {
    addStrongHero(MAGE, R"({"name": "RiceUnitsSpell", "count": 2, "time": 100, "reloading": 300})");
    const auto countZombies = [&] {
        return std::ranges::count_if(test.battle.manArray(),
                                     [](const GameUnit* unit) { return unit->type == ZOMBIE; });
    };
    ASSERT_NE(test.runUntil([&] { return countZombies() == 2; }, 400), -1);
    // The newest units are at the end of the list, so the last one is a zombie, and he must fight
    // for the side of the mage.
    EXPECT_EQ(test.battle.manArray().back()->team, TEAM_PLAYER);
    EXPECT_NEAR(test.runUntil([&] { return countZombies() == 0; }, 200), 101, 1);
}

TEST_F(ItemsTest, StaffsWaitForEnoughEnemiesAndAffectNoMoreThanTheirCount) {
    const struct {
        const char* entry;
        const char* cast;
        // least is the number of enemies that the staff waits for, most the number that one cast
        // may affect.
        int least, most;
    } cases[] = {
        {R"({"name": "HexSpell", "count": 3, "time": 90, "reloading": 60})", "Hex", 2, 3},
        {R"({"name": "StaffCrazySpell", "count": 3, "time": 90, "reloading": 60})", "Crazy", 3, 3},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.entry);
        test.clearField();
        addStrongHero(MAGE, row.entry);
        std::vector<GameUnit*> enemies;
        const auto countAffected = [&] {
            return std::ranges::count_if(
                enemies, [&](const GameUnit* unit) { return unit->isHaveCast(row.cast); });
        };
        // Before each enemy is added, 150 steps must pass without an effect. For a least of 2 that
        // covers zero and one enemy, for 3 also two. A reload of 60 would have allowed a cast in
        // this time.
        while (std::ssize(enemies) < row.least) {
            EXPECT_EQ(test.runUntil([&] { return countAffected() > 0; }, 150), -1);
            enemies.push_back(&test.dummy({450, 380}));
        }
        EXPECT_NE(test.runUntil([&] { return countAffected() == row.least; }, 150), -1);
        while (std::ssize(enemies) < 5) enemies.push_back(&test.dummy({450, 420}));
        // The first effects last 90 steps, so after 150 they are over and a new cast can choose
        // among all five enemies. From then on the number must not rise above most.
        test.game.run(150);
        EXPECT_EQ(test.runUntil([&] { return countAffected() > row.most; }, 150), -1);
    }
}

TEST_F(ItemsTest, AStaffSendsEnemiesBackButNotWhileABossIsNear) {
    addStrongHero(MAGE, R"({"name": "StaffTameSpell", "count": 2, "time": 9, "reloading": 60})");
    GameUnit& boss = test.walker(ORC_BOSS, 60);
    GameUnit& orc = test.walker(ORC, 50);
    for (GameUnit* enemy : {&boss, &orc}) {
        // With an empty list of states the enemies do nothing by themselves, so a change of
        // position can only come from the staff.
        enemy->unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        enemy->hp = enemy->maxHp = DUMMY_HP;
    }
    test.game.run(200);
    // The orc alone would be sent back within 200 steps; that he still stands at 490 is due to the
    // boss near him.
    EXPECT_EQ(orc.position().x, 490);
    boss.deleteIt();
    EXPECT_NE(test.runUntil([&] { return orc.position().x != 490; }, 100), -1);
    // The wait ends at the first change of x, and he is already at 400 then: he is moved the whole
    // 90 in one step and does not walk back.
    EXPECT_EQ(orc.position().x, 400);
}

TEST_F(ItemsTest, AShieldFliesAtAnEnemyAndStunsHim) {
    const GameUnit& man = addStrongHero(
        PALADIN, R"({"name": "SheildDropSpell", "crit": 500, "stun": 60, "reloading": 60})");
    const GameUnit& orc = test.dummy({600, 400});
    ASSERT_NE(test.runUntil([&] { return man.currentAnim == "sheildDrop"; }, 200), -1);
    // The stun comes more than 25 steps after the throw begins, so it cannot be dealt at the start
    // of the animation.
    EXPECT_GT(test.runUntil([&] { return orc.isHaveCast("Stun"); }, 100), 25);
    // The crit is a factor on the damage from the unit's data, and the shield may do more than
    // that but not less.
    EXPECT_LE(orc.hp, DUMMY_HP - 500 * man.data.damage);
}

TEST_F(ItemsTest, TheHeroinesBombsSpareFlyersAndSomeIgnoreArmour) {
    const struct {
        const char* entry;
        double damage;
    } cases[] = {
        {R"({"name": "HeroG_BallsSpell", "damage": 5000, "count": 1, "reloading": 60})", 5000},
        {R"({"name": "HeroG_HamsterSpell", "damage": 5000, "reloading": 60, "radius": 100})", 2500},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.entry);
        test.clearField();
        // With a range of 0 her own shots do not reach the orc. Otherwise one of them could end
        // the wait below before the bomb does.
        addStrongHero(HEROINE, row.entry).range.setBase(0);
        GameUnit& orc = test.walker(ORC, 60);
        orc.speed.setBase(1.1);  // so that he is there when the bomb explodes
        orc.hp = orc.maxHp = DUMMY_HP;
        // Armour of 50 halves damage: the hamster's 5000 becomes 2500, while the balls ignore it
        // and do the full 5000.
        orc.armor.setBase(50);
        const GameUnit& bird = test.dummy(orc.position(), TEAM_ENEMY, BIRD);
        ASSERT_NE(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 500), -1);
        EXPECT_EQ(orc.hp, DUMMY_HP - row.damage);
        EXPECT_EQ(bird.hp, DUMMY_HP);
    }
}

}  // namespace
}  // namespace ravel
