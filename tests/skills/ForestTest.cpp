// Checks the skills of the forest's enemies.
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"
#include "services/events/BattleEvents.h"
#include "support/EnemySkills.h"

namespace ravel {
namespace {

constexpr int BIRD = 52, HIDDEN_WOLF = 57, ZOMBIE = 58, TREE = 59, WOLF_MAGE = 60, SUMMONER = 61;
constexpr int BOAR = 62, BEAST = 63, WEREWOLF = 64, GIANT = 66, BOMBER = 67, MUMMY = 68;
constexpr int BIG_TREE = 72;

// Adds nothing to EnemySkills; it gives these tests their suite name, and every test gets a fresh
// battle.
struct ForestTest : EnemySkills {};

TEST_F(ForestTest, AHiddenWolfIsInvisibleOnlyWhileItWalks) {
    GameUnit& wolf = test.walker(HIDDEN_WOLF, 20);
    test.game.run(10);
    EXPECT_TRUE(wolf.isInvisible);
    // The stun lasts 20 ticks, so the wolf stands visible after 3 and walks unseen again after 33.
    wolf.addCast("Stun", {.time = 20});
    test.game.run(3);
    EXPECT_FALSE(wolf.isInvisible);
    test.game.run(30);
    EXPECT_TRUE(wolf.isInvisible);
    EXPECT_EQ(wolf.mcGuyContainer->alpha, 0.5F);
    wolf.death();
    // Death must undo the half transparency, or the body would stay faint.
    EXPECT_EQ(wolf.mcGuyContainer->alpha, 1);
}

TEST_F(ForestTest, BarkReducesTheDamageOfArrowsOnly) {
    // Gives the share of the damage that gets through: an armor of 40 leaves 1 - 40 / 100 = 0.6,
    // so 15 of 25.
    const auto throughBark = [this](int type) {
        return 1 - numberOf(test.game.roster.getData(type), "ArrowBlockSpell", "armor") / 100;
    };
    const struct {
        int type;
        SubType subType;
        double lostHp;
    } cases[] = {{TREE, SubType::ARROW, 25 * throughBark(TREE)},
                 {TREE, SubType::NONE, 25},
                 {BIG_TREE, SubType::ARROW, 25 * throughBark(BIG_TREE)},
                 {BIG_TREE, SubType::POISON, 25}};
    for (const auto& row : cases) {
        GameUnit& tree = test.dummy({500, 400}, TEAM_ENEMY, row.type);
        tree.haveDemage({.damage = 25, .subType = row.subType});
        EXPECT_NEAR(lostHp(tree), row.lostHp, 1e-6) << row.type;
    }
}

TEST_F(ForestTest, AWolfMageProtectsAtLeastTwoOtherUnitsFromMagic) {
    const GameUnit& mage = caster(WOLF_MAGE);
    // A second mage doesn't count as a unit to protect. With the orc alone there is just one, so
    // the mage never casts during 400 ticks; the tree makes it two, and he starts within 5.
    const GameUnit& twin = test.dummy({480, 400}, TEAM_ENEMY, WOLF_MAGE);
    const GameUnit& orc = test.dummy({520, 400});
    const auto isCasting = [&] { return mage.currentAnim == ANIM_CAST; };
    EXPECT_EQ(test.runUntil(isCasting, 400), -1);
    const GameUnit& tree = test.dummy({520, 420}, TEAM_ENEMY, TREE);
    ASSERT_NE(test.runUntil(isCasting, 5), -1);
    test.game.run(22);
    for (const GameUnit* ally : {&orc, &tree})
        EXPECT_EQ(ally->magicArmor, numberOf(mage.data, "AntimageSpell", "magicArmor"));
    for (const GameUnit* other : {&twin, &mage}) EXPECT_FALSE(other->isHaveCast("AddMagicArmor"));
}

TEST_F(ForestTest, AWolfMagesLightningHitsItsTargetWhereverThatHasGone) {
    const GameUnit& mage = caster(WOLF_MAGE);
    GameUnit& knight = victim(800);
    ASSERT_NE(test.runUntil([&] { return mage.currentAnim == ANIM_ATTACK2; }, 800), -1);
    // The knight is moved far away after the attack has begun. The lightning must still find him,
    // between 16 and 18 ticks later.
    knight.setPosition({100, 200});
    test.game.run(16);
    EXPECT_EQ(lostHp(knight), 0);
    test.game.run(2);
    EXPECT_GE(lostHp(knight), mage.data.damage);
}

TEST_F(ForestTest, ASummonerCallsABoarAheadOfHimUnlessHisRoadEndsSoon) {
    const auto findBoar = [&]() -> const GameUnit* {
        const auto& units = test.battle.manArray();
        const auto found = std::ranges::find_if(
            units, [](const GameUnit* man) { return man->type == BOAR && !man->isDead; });
        return found == units.end() ? nullptr : *found;
    };
    GameUnit& summoner = test.walker(SUMMONER, 40);
    // Standing still keeps the summoner at point 40, so the boar's place can be compared with his.
    summoner.speed.setBase(0);
    ASSERT_NE(test.runUntil([&] { return summoner.currentAnim == ANIM_CAST; }, 800), -1);
    EXPECT_EQ(test.runUntil([&] { return findBoar() != nullptr; }, 100), 51);
    ASSERT_TRUE(findBoar());
    // The boar may appear anywhere from about his own place to 81 ahead of him, and up to 31 to
    // either side of the road's middle.
    EXPECT_NEAR(findBoar()->position().x, summoner.position().x + 40, 41);
    EXPECT_NEAR(findBoar()->position().y, 400, 31);
    EXPECT_TRUE(findBoar()->isBot);

    // The first boar has to go, or findBoar would find it at once and the second half would fail.
    test.clearField();
    test.walker(SUMMONER, 98).speed.setBase(0);
    EXPECT_EQ(test.runUntil([&] { return findBoar() != nullptr; }, 600), -1);
}

TEST_F(ForestTest, ABeastThatRisesTearsOffTheHeadOfTheEnemyInFrontOfIt) {
    int heads = 0;
    test.game.observer.addEventListener(test.battle.scope, HEAD_OFF, [&](auto&&...) { ++heads; });
    // The enemies stand there before the beast is put down, because the head is torn off while it
    // is still hidden. This one is off to the side and must be spared.
    const GameUnit& aside = victim(500, 430);
    const GameUnit& knight = victim(550);
    const GameUnit& beast = caster(BEAST);
    test.game.run(30);
    EXPECT_EQ(heads, 1);
    EXPECT_TRUE(knight.isDead);
    EXPECT_FALSE(aside.isDead || beast.isDead);
    EXPECT_FALSE(beast.model->isVisible) << "it hasn't risen yet";
    // A new enemy in the same place survives 400 ticks, which shows that the beheading belongs to
    // the rising and isn't repeated.
    const GameUnit& next = victim(550);
    test.game.run(400);
    EXPECT_FALSE(next.isDead);
    EXPECT_TRUE(beast.model->isVisible);
}

TEST_F(ForestTest, ADeadWerewolfRisesAsABeastAndARisingUnitIsInvisibleAtFirst) {
    GameUnit& werewolf = test.walker(WEREWOLF, 50);
    test.game.run(5);
    // The token must live until the end of the test, since it holds back the end of the battle
    // that decide would otherwise bring.
    const Token held = test.battle.holdEnd();
    werewolf.haveDemage({.damage = 1e6});
    test.battle.decide(true);  // the end of the battle doesn't keep the beast from rising
    test.game.run(6);
    // Exactly one unit may remain: the beast has come and the werewolf has left the list.
    ASSERT_EQ(test.battle.manArray().size(), 1U);
    const GameUnit& beast = *test.battle.manArray()[0];
    EXPECT_EQ(beast.type, BEAST);
    EXPECT_TRUE(werewolf.model->isRemoved());
    EXPECT_EQ(beast.currentAnim, "up");
    EXPECT_TRUE(beast.model->isVisible);

    GameUnit& zombie = test.put(ZOMBIE, TEAM_ENEMY, {300, 300});
    EXPECT_FALSE(zombie.model->isVisible);
    // A unit that dies before it has risen must be shown, or its death would go unseen.
    zombie.death();
    EXPECT_TRUE(zombie.model->isVisible);

    GameUnit& sheep = test.put(ZOMBIE, TEAM_ENEMY, {300, 300});
    sheep.addCast("Hex", {});
    test.game.run(5);
    EXPECT_TRUE(sheep.model->isVisible);
}

TEST_F(ForestTest, AShortStunDoesNotMakeThemForgetTheirTarget) {
    for (const int type : {GIANT, WOLF_MAGE}) {
        SCOPED_TRACE(type);
        GameUnit& enemy = caster(type);
        GameUnit& knight = victim(620);
        // Waits until the enemy has started to act against the knight. The stun then interrupts it
        // for one tick while the knight goes far away, so a loss of health can only mean that the
        // old target was kept.
        ASSERT_NE(test.runUntil([&] { return !enemy.isIdle(); }, 2000), -1);
        test.game.run(5);
        enemy.addCast("Stun", {.time = 1});
        knight.setPosition({900, 100});
        test.game.run(80);
        EXPECT_GT(lostHp(knight), 0);
        // Both types run in the same battle, so the first pair must not be there for the second.
        enemy.deleteIt();
        knight.deleteIt();
    }
}

TEST_F(ForestTest, ABoulderHurtsFriendAndFoeButNoFlyers) {
    const GameUnit& giant = caster(GIANT);
    const double damage = numberOf(giant.data, "StoneDropSpell", "damage");
    GameUnit& knight = victim(620);
    const GameUnit& orc = test.dummy({630, 410});
    const GameUnit& bird = test.dummy({615, 405}, TEAM_ENEMY, BIRD);
    GameUnit& weak = test.dummy({625, 400});
    // With half of the boulder's damage as health this one is killed by it, and its figure must be
    // gone at once.
    weak.hp = damage / 2;
    ASSERT_NE(test.runUntil([&] { return giant.currentAnim == ANIM_CAST; }, 2000), -1);
    // Counted from the start of the cast, the boulder lands after 70 to 74 ticks.
    EXPECT_NEAR(test.runUntil([&] { return knight.hp < DUMMY_HP; }, 100), 72, 2);
    EXPECT_EQ(lostHp(knight), damage);
    EXPECT_EQ(lostHp(orc), damage);
    EXPECT_EQ(lostHp(bird), 0);
    EXPECT_TRUE(weak.model->isRemoved());
}

TEST_F(ForestTest, ABomberExplodesForwardsWithEachBlowAndBackwardsWhenHeDies) {
    GameUnit& bomber = caster(BOMBER);
    const GameUnit& behind = victim(450);
    const GameUnit& far = victim(610);
    bomber.loadSkin(ANIM_ATTACK1);
    test.game.run(24);
    EXPECT_GE(lostHp(far), bomber.data.damage);
    EXPECT_EQ(lostHp(behind), 0);
    // Kept so that the explosion at his death can be shown to add nothing in front of him.
    const double lostHpBeforeDeath = lostHp(far);
    bomber.haveDemage({.damage = 1e6});
    // No tick passes between the deadly blow and this check, so the explosion has to happen within
    // haveDemage itself.
    EXPECT_GE(lostHp(behind), bomber.data.damage);
    EXPECT_EQ(lostHp(far), lostHpBeforeDeath);
}

TEST_F(ForestTest, AMummyPoisonsAllInFrontOfItAndAZombieTurnsItsVictimsIntoZombies) {
    GameUnit& mummy = caster(MUMMY);
    const GameUnit& knight = victim(540);
    const GameUnit& other = victim(560, 410);
    const GameUnit& behind = victim(450);
    mummy.loadSkin(ANIM_ATTACK1);
    test.game.run(17);
    EXPECT_TRUE(knight.isHaveCast("Poison") && other.isHaveCast("Poison"));
    EXPECT_FALSE(behind.isHaveCast("Poison"));

    GameUnit& marked = victim(100);
    // One blow from the zombie marks the victim. The damage that kills it afterwards comes from no
    // one in particular, so the mark alone must make it rise.
    caster(ZOMBIE).setDamage(marked);
    marked.haveDemage({.damage = 2 * DUMMY_HP});
    test.game.run(155);
    const GameUnit& risen = *test.battle.manArray().back();
    EXPECT_EQ(risen.type, ZOMBIE);
    EXPECT_EQ(risen.team, TEAM_ENEMY);
}

}  // namespace
}  // namespace ravel
