// Checks what orcs, minotaurs and their birds do for each other, and which riders survive their
// mounts.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int SNEAKY = 42, ARMORED = 43, SHAMAN = 44, DRUMMER = 45, OGRE = 46, WOLF = 47;
constexpr int RIDER = 48, MINOTAUR = 49, MINOTAUR_MAGE = 50, ORC_BOSS = 53;
constexpr int BIRD_ORC = 55, BIRD_MINOTAUR = 56;

struct OrcsTest : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};

    /// Adds an enemy with his normal AI who can't walk.
    GameUnit& caster(int type) {
        GameUnit& man = test.put(type, TEAM_ENEMY, {500, 400});
        // He has to stay put, since the distances to the others decide whom his skills reach.
        man.speed.setBase(0);
        return man;
    }
    /// Adds an enemy who has lost `missing` of his health.
    GameUnit& wounded(Vec2 place, int type, double missing) {
        GameUnit& man = test.dummy(place, TEAM_ENEMY, type);
        man.hp -= missing;
        return man;
    }
};

TEST_F(OrcsTest, ThreeOrcsCloseTogetherDoMoreDamage) {
    GameUnit& orc = caster(SNEAKY);
    const double normalDamage = 100;
    const double moreDamage = normalDamage * (1 + numberOf(orc.data, "OrcCourageSpell", "damage"));
    orc.damage.setBase(normalDamage);
    // This makes two orcs. The wolf and the player's unit stand close but are of another kind or
    // team, and the last orc is 300 away, so the damage stays normal.
    test.dummy({560, 400});
    test.dummy({440, 400}, TEAM_ENEMY, WOLF);
    test.dummy({500, 440}, TEAM_PLAYER);
    const GameUnit& farOrc = test.dummy({800, 400});
    test.game.run(20);
    EXPECT_EQ(orc.damage, normalDamage);

    GameUnit& thirdOrc = test.dummy({400, 400});
    EXPECT_LE(test.runUntil([&] { return orc.damage == moreDamage; }), 6);
    test.game.run(100);
    // After 100 ticks the gain is still the same, so it is not added again while the orcs stay
    // together.
    EXPECT_EQ(orc.damage, moreDamage);
    thirdOrc.death();
    EXPECT_LE(test.runUntil([&] { return orc.damage == normalDamage; }), 6);
    EXPECT_FALSE(farOrc.isHaveCast("OrcCourage"));
}

TEST_F(OrcsTest, AShamanHealsOthersOfHisKind) {
    GameUnit& shaman = caster(SHAMAN);
    // Doubling the maximum leaves him at half health. He is therefore wounded too, and the last
    // check shows that he does not heal himself.
    shaman.maxHp *= 2;
    const GameUnit& wolf = wounded({520, 400}, WOLF, 100);
    const auto isCasting = [&] { return shaman.currentAnim == ANIM_CAST; };
    // Neither his own wounds nor those of a wolf make him cast.
    EXPECT_EQ(test.runUntil(isCasting, 400), -1);

    const double share = numberOf(shaman.data, "OrcHeelSpell", "hpProc");
    const GameUnit& orc = wounded({540, 400}, ORC, 0.9 * DUMMY_HP);
    const GameUnit& scratched = wounded({560, 400}, ORC, 5);
    ASSERT_NE(test.runUntil(isCasting, 20), -1);
    test.game.run(30);
    // He had a tenth of his health left and gains the skill's share of the full amount. The
    // scratched orc lacks just 5 and stops at full health.
    EXPECT_NEAR(orc.hp, (0.1 + share) * DUMMY_HP, 1);
    EXPECT_EQ(scratched.hp, DUMMY_HP);
    EXPECT_EQ(wolf.hp, DUMMY_HP - 100);
    EXPECT_EQ(shaman.hp, shaman.maxHp / 2);
}

TEST_F(OrcsTest, AnOgreCanEatHisHamOnceEvenIfHeIsInterrupted) {
    GameUnit& ogre = caster(OGRE);
    const auto isEating = [&] { return ogre.currentAnim == ANIM_CAST; };
    const double bites = numberOf(ogre.data, "OrcMeatSpell", "count");
    const double healed = 1000 * bites * numberOf(ogre.data, "OrcMeatSpell", "hpProc");
    ogre.maxHp = 1000;
    // Half of his health is still too much for him to eat, while 400 of 1000 is low enough.
    ogre.hp = 500;
    EXPECT_EQ(test.runUntil(isEating, 30), -1);
    // He is made healthy while the knight closes in, so that he can't start eating before the
    // fight.
    ogre.hp = 1000;
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {500 - MELEE_DISTANCE, 400});
    knight.hp = knight.maxHp = DUMMY_HP;
    ASSERT_NE(test.runUntil([&] { return ogre.isInMeleBattle; }), -1);
    ogre.hp = 400;
    EXPECT_EQ(test.runUntil(isEating, 100), -1);
    knight.deleteIt();
    // His health is set again because the fight may have changed it, and the later checks count
    // from exactly 400.
    ogre.hp = 400;
    EXPECT_NE(test.runUntil(isEating, 60), -1);

    test.game.run(10);
    // The stun comes 10 ticks into the meal, before the first bite has healed him. The ham is not
    // used up by this, and he starts again after it.
    ogre.addCast("Stun", {.time = 40});
    test.game.run(60);
    EXPECT_EQ(ogre.hp, 400);
    ASSERT_NE(test.runUntil(isEating, 20), -1);
    // Allows 30 ticks for each bite and 30 to spare.
    test.game.run(30 * static_cast<int>(bites) + 30);
    EXPECT_NEAR(ogre.hp, std::min(1000.0, 400 + healed), 1e-6);
    ogre.hp = 100;
    // Even at 100 health he does not eat a second time, since the finished meal has used up the
    // ham.
    EXPECT_EQ(test.runUntil([&] { return ogre.hp > 100; }, 200), -1);
}

TEST_F(OrcsTest, MagesAndDrummersStrengthenTheirOwnKindButNoBossesOrEachOther) {
    const UnitDefinition& drummer = test.game.roster.getData(DRUMMER);
    const UnitDefinition& minotaur = test.game.roster.getData(MINOTAUR_MAGE);
    const struct {
        int caster, ally, stranger;
        const char* cast;
        double damage, armor, speed;  ///< gains: damage and speed as shares, armour in points
    } cases[] = {
        {DRUMMER, ORC, WOLF, "OrcSpeedBoost", 0, numberOf(drummer, "OrcSpeedSpell", "armor"),
         numberOf(drummer, "OrcSpeedSpell", "proc")},
        {MINOTAUR_MAGE, MINOTAUR, ORC, "MinotaurBuff",
         numberOf(minotaur, "MinotaurBuffSpell", "damage"), 0, 0},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.cast);
        // The rows share one battle, so units of the previous row would otherwise receive or
        // trigger the next cast.
        test.clearField();
        const GameUnit& twin = test.dummy({520, 400}, TEAM_ENEMY, row.caster);
        const GameUnit& stranger = test.dummy({540, 400}, TEAM_ENEMY, row.stranger);
        const GameUnit& boss = test.dummy({540, 420}, TEAM_ENEMY, ORC_BOSS);
        const GameUnit& mage = caster(row.caster);
        const auto isCasting = [&] { return mage.currentAnim == ANIM_CAST; };
        // Another caster of his type, a stranger and a boss are all in reach, but none of them is
        // a reason to cast.
        EXPECT_EQ(test.runUntil(isCasting, 400), -1);

        GameUnit& ally = test.dummy({460, 400}, TEAM_ENEMY, row.ally);
        // A base of 100 makes the share easy to read: a gain of 0.2 would give 120.
        ally.damage.setBase(100);
        ASSERT_NE(test.runUntil(isCasting, 5), -1);
        // The gain arrives 20 ticks after the animation has begun.
        EXPECT_EQ(test.runUntil([&] { return ally.isHaveCast(row.cast); }, 30), 20);
        EXPECT_NEAR(ally.damage, 100 * (1 + row.damage), 1);
        EXPECT_EQ(ally.armor, row.armor);
        EXPECT_DOUBLE_EQ(ally.speed, ally.data.speed * (1 + row.speed));
        for (const GameUnit* other : {&twin, &stranger, &boss, &mage})
            EXPECT_FALSE(other->isHaveCast(row.cast)) << other->type;
    }
}

TEST_F(OrcsTest, ADeadMountsRiderGoesOnOnFoot) {
    constexpr int WITCH = 506, SOUL = 507;
    const double soulDelay = numberOf(test.game.roster.getData(WITCH), "OrcRiderSpell", "time");
    const struct {
        int mount, rider;
        // Ticks from one tick after the mount's death until the rider stands on the field; the
        // witch's delay comes from her data.
        double delay;
    } cases[] = {{RIDER, ARMORED, 36},
                 {BIRD_ORC, ARMORED, 3},
                 {BIRD_MINOTAUR, MINOTAUR, 3},
                 {WITCH, SOUL, soulDelay}};
    // Kills a walking mount on an otherwise empty field and returns its place by value, so the
    // result stays good after the mount is gone.
    const auto killAndGetPlace = [&](int type) {
        test.clearField();
        GameUnit& mount = test.walker(type, 50);
        test.game.run(20);
        mount.haveDemage({.damage = 1e6});
        test.game.run(1);
        return mount.position();
    };
    // The field was cleared, so the first unit found on it after the mount has left must be the
    // rider.
    const auto isRiderOnFoot = [&] { return !test.battle.manArray().empty(); };
    for (const auto& row : cases) {
        const Vec2 place = killAndGetPlace(row.mount);
        ASSERT_EQ(test.runUntil(isRiderOnFoot, 200), row.delay) << row.mount;
        const GameUnit& rider = *test.battle.manArray()[0];
        EXPECT_EQ(rider.type, row.rider);
        EXPECT_EQ(rider.position(), (place + Vec2{0, 2}));
        test.game.run(150);
        // He goes on along the road, so the mount's progress is kept.
        EXPECT_GT(rider.position().x, place.x);
    }
    killAndGetPlace(RIDER);
    test.battle.decide(true);
    // Once the battle is decided, no rider appears. The 50 ticks are longer than the 36 that he
    // would need.
    EXPECT_EQ(test.runUntil(isRiderOnFoot, 50), -1);
}

}  // namespace
}  // namespace ravel
