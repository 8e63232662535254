// Checks status effects, alone and in combination.
#include <gmock/gmock.h>

#include "battle/ai/TameEnemy.h"
#include "battle/ai/UnitOrders.h"
#include "battle/heroes/HeroManager.h"
#include "battle/heroes/ManOrders.h"
#include "model/effects/EffectDefinitions.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int SHEEP = 2, ZOMBIE = 58, SMALL_SPIDER = 81;

struct CastsTest : testing::Test {
    TestBattle test{straightRoad(), skills::registerAll};

    /// Adds an enemy with round numbers and a lot of health.
    GameUnit& target(double armor = 0, double magicArmor = 0) {
        GameUnit& man = test.dummy({500, 400});
        man.armor.setBase(armor);
        man.magicArmor.setBase(magicArmor);
        // The expected numbers in the tests below are worked out from this damage of 10 and speed
        // of 4.
        man.damage.setBase(10);
        man.speed.setBase(4);
        return man;
    }
};

// ---- every effect with every other

const std::map<std::string, CastData> EVERY_CAST{
    {"AddArmor", {.armor = 10}},
    {"AddMagicArmor", {}},
    {"AddProtection", {}},
    {"AddDamage", {.damage = -0.5}},
    {"EasyTarget", {.armor = 7}},
    {"Voodoo", {}},
    {"MinotaurBuff", {.damage = 0.2, .armor = 30}},
    {"OrcCourage", {.damage = 5}},
    {"AddGoldBonus", {}},
    {"AddItem", {.item = "knightTSword3"}},
    {"Blood", {.perDamage = 3}},
    {"Fire", {.perDamage = 3}},
    {"Poison", {.perDamage = 3}},
    {"Parasite", {.perDamage = 3}},
    {"Zombie", {}},
    {"Slow", {.count = 3}},
    {"OrcSpeedBoost", {.armor = 10, .proc = 0.7}},
    {"SeaSpeedBoost", {}},
    {"FearRun", {}},
    {"Stun", {}},
    {"StunElectric", {}},
    {"StunIce", {}},
    {"StunStone", {}},
    {"Vomiting", {}},
    {"Hex", {}},
    {"Crazy", {}},
    {"Tame", {}},
};

/// Returns all values of a unit that status effects may change.
auto valuesOf(const GameUnit& man) {
    // The tuple holds copies, so a later change to the unit doesn't reach it. A value that a new
    // effect changes has to be added here, or nobody checks that it is restored. Health is left
    // out because wounds lower it for good.
    return std::tuple{man.type.get(),        man.team.get(),       man.isBot.get(),
                      man.damage.get(),      man.armor.get(),      man.magicArmor.get(),
                      man.speed.get(),       man.range.get(),      man.isFlying.get(),
                      man.isInvisible.get(), man.isFreeze,         man.anim_stay.get(),
                      man.anim_run.get(),    man.anim_death.get(), man.anim_melee.get(),
                      man.anim_dist.get(),   man.look.get(),       man.unitAiManager.get(),
                      man.isPaused.get(),    man.isGrey.get(),     man.mcGuy->saturation};
}

TEST_F(CastsTest, EveryPairLeavesAUnitAsItWasWhicheverEndsFirst) {
    // Fails as soon as the game knows an effect for which EVERY_CAST has no entry, or the other
    // way round.
    ASSERT_EQ(EVERY_CAST.size(), test.game.effectDefinitions.casts().size());
    enum Fate { Lives, IsCharmed, Dies, Vanishes };
    // The second effect starts 2 ticks after the first and so ends near tick 12. A first effect of
    // 4 ticks ends before that, and one of 18 ticks after it. The check runs for 2 + 2 + 8 + 12 =
    // 24 ticks, which outlasts both.
    constexpr int EARLIER = 4, SECOND_TIME = 10, LATER = 18;
    const auto check = [&](const auto& first, const auto& second, int firstTime, Fate fate) {
        test.clearField();
        GameUnit& man = test.walker(KNIGHT, 50);
        man.hp = man.maxHp = DUMMY_HP;
        const auto before = valuesOf(man);
        const auto addFor = [&](int time, const auto& cast) {
            CastData data = cast.second;
            data.time = time;
            man.addCast(cast.first, data);
        };
        addFor(firstTime, first);
        test.game.run(2);
        addFor(SECOND_TIME, second);
        test.game.run(2);
        std::optional<TameEnemy> taming;
        // Another charm on top of both effects: it begins at tick 4 and is taken back at tick 12,
        // while a first effect of 18 ticks is still at work.
        if (fate == IsCharmed) taming.emplace(man, Taming{.team = TEAM_PLAYER, .isCanMove = true});
        if (fate == Dies) man.death();
        if (fate == Vanishes) man.deleteIt();
        test.game.run(8);
        if (taming) taming->remove();
        test.game.run(12);
        // Clears what is left, such as an effect that one of the two has brought along. Most names
        // aren't on the unit at this point, so removing an effect that isn't there must change
        // nothing.
        for (const auto& [name, data] : EVERY_CAST) man.removeCast(name);
        // This holds for the dead and the vanished too: their effects must be undone like those of
        // the living.
        EXPECT_EQ(valuesOf(man), before);
        EXPECT_EQ(man.isDead, fate == Dies || fate == Vanishes);
        if (!man.isDead) EXPECT_TRUE(man.mcGuy->isPlaying());
    };
    // Takes every ordered pair, also an effect with itself: 27 * 27 = 729 pairs with five runs
    // each. The order matters, since the second effect starts from values that the first has
    // changed.
    for (const auto& first : EVERY_CAST) {
        for (const auto& second : EVERY_CAST) {
            SCOPED_TRACE(first.first + " and " + second.first);
            check(first, second, EARLIER, Lives);
            check(first, second, LATER, Lives);
            check(first, second, LATER, IsCharmed);
            check(first, second, LATER, Dies);
            check(first, second, LATER, Vanishes);
            // One broken pair is enough; the others would often fail for the same reason.
            if (HasFailure()) return;
        }
    }
}

// ---- orders during an effect

struct HeroWithAnOrder : testing::Test {
    static BattleSetup withHeroes() {
        BattleSetup setup = straightRoad();
        setup.heroes = {{.name = "Hero1", .type = 1001}, {.name = "Hero4", .type = 1004}};
        return setup;
    }

    TestBattle test{withHeroes(), skills::registerAll};
    // Refers to a unit inside `test`, so it must stay declared after it.
    GameUnit& man = test.battle.heroes().addHero("Hero1", {299, 210})->man();

    /// Gives the order of a finger that has dragged the hero and is lifted at `place`.
    static void send(GameUnit& hero, Vec2 place) {
        // The place alone tells the orders apart in these tests: an enemy's hartPoint() means an
        // attack, open ground means a walk.
        Touch release;
        release.phase = Touch::Phase::Ended;
        release.point = place;
        followOrder(hero, release);
    }
    void send(Vec2 place) { send(man, place); }
    /// Puts the hero back to his first place without any order, and removes all other units.
    void beginAnew() {
        // Goes through a copy, because deleteIt() may change the list during the loop.
        for (GameUnit* other : std::vector(test.battle.manArray())) {
            if (other != &man) other->deleteIt();
        }
        // Pushes out the order that he is still following. His post is then set to the new
        // position, or he would walk back to the last goal.
        man.addUrgentState(StayState(1));
        man.setPosition({299, 210});
        man.pointToStay = man.position();
        man.hp = man.maxHp = DUMMY_HP;
        test.game.run(3);
    }
};

// Tries each effect four times: the final order comes before or during the effect, and it is a
// walk or an attack.
TEST_F(HeroWithAnOrder, FollowsThePlayersLastOrderAfterAnyStatusEffect) {
    for (const auto& [name, cast] : EVERY_CAST) {
        if (name == "Tame") continue;  // Tame never affects heroes
        for (const auto& [isOnTheWay, isAttack] :
             {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
            beginAnew();
            test.dummy({340, 210});  // an enemy whom the hero attacks if he may choose
            const GameUnit& enemy = test.dummy({600, 300});
            const Vec2 goal = isAttack ? enemy.hartPoint() : Vec2{599, 110};
            // First he is sent to the left, away from both goals, so he has an older order that
            // the later one must replace.
            send({99, 210});
            // Here the final order comes before the effect, which then interrupts it; otherwise it
            // comes below, while the effect is at work.
            if (isOnTheWay) send(goal);
            test.game.run(5);
            CastData data = cast;
            data.time = 30;
            man.addCast(name, data);
            if (!isOnTheWay) send(goal);
            const auto isDone = [&] {
                // Harm to the nearer enemy doesn't count, so a hero who chooses for himself fails
                // the test.
                return isAttack ? enemy.hp < DUMMY_HP : ifIsOnPoint(man, goal);
            };
            // The effect takes 30 of these 300 ticks, so he has time to arrive after it. A result
            // of -1 means that he never got there.
            EXPECT_GT(test.runUntil(isDone, 300), 0)
                << name << ", on the way: " << isOnTheWay << ", to attack: " << isAttack;
            man.removeCast(name);
        }
    }
}

TEST_F(HeroWithAnOrder, DoesNotFollowAnEnemyWhoHasLeftTheField) {
    beginAnew();
    GameUnit& enemy = test.dummy({500, 210});
    send(enemy.hartPoint());
    man.addCast("Stun", {.time = 30});
    // The enemy leaves during the stun, so the hero wakes up with an order whose target is gone.
    // He must go to the place where the enemy stood when the order was given, x = 500, and not on
    // to 1000.
    enemy.setPosition({1000, 210});
    enemy.deleteIt();
    test.game.run(300);
    EXPECT_LT((man.position() - Vec2{500, 210}).length(), MIN_MOVE_DIST);
}

// The first blow fulfils the order. A stun after that must not bring it back to life.
TEST_F(HeroWithAnOrder, ChoosesHisOwnTargetsIfHeIsStunnedAfterHisFirstBlow) {
    beginAnew();
    GameUnit& enemy = test.dummy({400, 210});
    send(enemy.hartPoint());
    ASSERT_GT(test.runUntil([&] { return enemy.hp < DUMMY_HP; }, 200), 0);
    const double hpBeforeStun = enemy.hp;
    // If the old order were resumed, he would run after the enemy and hit him within the 200
    // ticks.
    enemy.setPosition({800, 210});
    man.addCast("Stun", {.time = 10});
    test.game.run(200);
    EXPECT_EQ(enemy.hp, hpBeforeStun);
}

TEST_F(HeroWithAnOrder, ShootsAtTheEnemyHeWasSentAtThoughHeIsStunnedWhileHeAims) {
    GameUnit& archer = test.battle.heroes().addHero("Hero4", {300, 400})->man();
    const GameUnit& first = test.dummy({400, 400});
    const GameUnit& second = test.dummy({300, 320});
    ASSERT_GT(test.runUntil([&] { return archer.currentTarget != nullptr; }, 200), 0);
    // Takes the enemy whom the archer has not chosen himself, so a hit can come only from the
    // order.
    const GameUnit& enemy = archer.currentTarget == &first ? second : first;
    send(archer, enemy.hartPoint());
    // Waits for the clip of the shot, so that the stun breaks off an attack that has already
    // begun.
    ASSERT_GT(test.runUntil([&] { return archer.currentAnim == archer.anim_dist.get(); }, 200), 0);
    archer.addCast("Stun", {.time = 10});
    EXPECT_GT(test.runUntil([&] { return enemy.hp < DUMMY_HP; }, 200), 0);
}

TEST_F(HeroWithAnOrder, IgnoresOrdersThatAreNotThePlayersWhileHeIsStunned) {
    beginAnew();
    man.addCast("Stun", {.time = 30});
    // This doesn't go through followOrder(), so it counts as no order of the player. It must be
    // dropped, not kept for later: the stun is over after 30 of the 200 ticks, yet the hero, who
    // began at x = 299, must not be on his way to 599.
    moveCommand(man, {599, 210}, {.isStayPoint = true});
    test.game.run(200);
    EXPECT_LT(man.position().x, 350);
}

TEST_F(CastsTest, TheErrorForAMissingSettingNamesTheEffectAndTheSetting) {
    const struct {
        const char *name, *needed;
        // What is given besides the missing setting. The second row of MinotaurBuff has a damage,
        // so the check gets past that and complains about the armor.
        CastData data{};
    } cases[] = {{"AddArmor", "armor"},      {"AddDamage", "damage"},
                 {"AddItem", "item"},        {"Blood", "perDamage"},
                 {"EasyTarget", "armor"},    {"Fire", "perDamage"},
                 {"MinotaurBuff", "damage"}, {"MinotaurBuff", "armor", {.damage = 1}},
                 {"OrcCourage", "damage"},   {"Poison", "perDamage"},
                 {"Slow", "count"}};
    std::map<std::string, CastData> castsWithoutNeeds = EVERY_CAST;
    for (const auto& [name, needed, data] : cases) {
        // What remains in the end are the effects that need no settings. Erasing MinotaurBuff a
        // second time does nothing.
        castsWithoutNeeds.erase(name);
        try {
            target().addCast(name, data);
            // Reached only if addCast() hasn't thrown.
            ADD_FAILURE() << name << " does without " << needed;
        } catch (const DataError& error) {
            EXPECT_THAT(error.what(),
                        testing::AllOf(testing::HasSubstr(name),
                                       testing::HasSubstr("`" + std::string(needed) + "`")));
        }
    }
    // These must make do with empty data, so a new required setting needs a row in the table
    // above.
    for (const auto& [name, data] : castsWithoutNeeds)
        EXPECT_NO_THROW(target().addCast(name, {})) << name;
}

// ---- numbers

TEST_F(CastsTest, EffectsAddUpAndEachRemovesOnlyItsOwnChange) {
    GameUnit& man = target(20);
    man.addCast("AddArmor", {.time = 100, .armor = 10});
    man.addCast("AddArmor", {.time = 100, .armor = 25});
    man.addCast("AddArmor", {.time = 100, .armor = 5});
    // Bonuses of the same kind don't add up: the largest counts, so 20 + 25 = 45, and the later 5
    // doesn't lower it.
    EXPECT_EQ(man.armor, 45);
    man.addCast("AddProtection", {});
    // The size of this bonus comes from the effect's own settings, so it is measured here and not
    // written down.
    const double protectedArmor = man.armor;
    EXPECT_GT(protectedArmor, 45);
    man.removeCast("AddArmor");
    EXPECT_EQ(man.armor, protectedArmor - 25);
    man.removeCast("AddProtection");
    EXPECT_EQ(man.armor, 20);

    man.addCast("Voodoo", {.time = 100, .count = 0.5});
    // Voodoo takes 50 from both kinds of armour, 20 - 50 = -30 and 0 - 50 = -50, and halves the
    // damage of 10. Armour may thus fall below zero, while damage stops there, as the next effect
    // shows.
    EXPECT_EQ(man.armor, -30);
    EXPECT_EQ(man.magicArmor, -50);
    EXPECT_EQ(man.damage, 5);
    man.addCast("AddDamage", {.time = 100, .damage = -1000});
    EXPECT_EQ(man.damage, 0);

    man.addCast("Slow", {.time = 100, .count = 2});
    man.addCast("OrcSpeedBoost", {.time = 100, .proc = 1});
    // Slow takes 2 from the speed of 4 and the boost adds 2. Once Slow is gone, its 2 come back
    // while the boost stays: 4 + 2 = 6.
    EXPECT_EQ(man.speed, 4);
    man.removeCast("Slow");
    EXPECT_EQ(man.speed, 6);
}

TEST_F(CastsTest, ABonusDoesNotProlongAPenaltyNorTheReverse) {
    for (const double change : {-0.5, 0.2}) {
        GameUnit& man = target();
        man.addCast("AddDamage", {.time = 40, .damage = change});
        const double changedDamage = man.damage;
        // The opposite change comes at ticks 0, 10, 20 and 30, for 30 ticks each. It must neither
        // weaken the first change nor take over from it: the last one would run until tick 60, but
        // at tick 41 the damage is back at 10.
        for (int tick = 0; tick < 40; tick += 10) {
            man.addCast("AddDamage", {.time = 30, .damage = -change});
            EXPECT_EQ(man.damage, changedDamage);
            test.game.run(10);
        }
        test.game.run(1);
        EXPECT_EQ(man.damage, 10);
    }
}

TEST_F(CastsTest, WoundsHurtEverySecondAndArmourOfTheirKindReducesThat) {
    const struct {
        const char* name;
        CastData data;
        // The number of hurts times the loss at each. They come 30 ticks apart: Blood hurts 4
        // times in 90 ticks, but Poison only 3 times in 89. Armour of 50 halves Fire's 20 to 10
        // and Parasite's 6 to 3, while Blood and Poison hurt in full.
        double lostHp;
    } cases[] = {
        {"Blood", {.time = 90, .perDamage = 5}, 4 * 5},
        {"Fire", {.time = 60, .perDamage = 20}, 3 * 10},
        {"Poison", {.time = 89, .perDamage = 1}, 3 * 1},
        {"Parasite", {.time = 300, .perDamage = 6}, 10 * 3},
        {"Zombie", {.time = 300}, 0},
    };
    for (const auto& [name, data, lostHp] : cases) {
        test.clearField();
        GameUnit& man = target(50, 50);
        man.addCast(name, data);
        // Outlasts the longest effect, which takes 300 ticks, so by now each must also have
        // removed itself.
        test.game.run(400);
        EXPECT_EQ(DUMMY_HP - man.hp, lostHp) << name;
        EXPECT_FALSE(man.isHaveCast(name));
    }
}

TEST_F(CastsTest, SpidersOrAZombieComeOutOfAUnitThatDiesWithTheirMark) {
    const struct {
        const char* name;
        CastData data;
        // The delay is the exact number of ticks from the deadly blow until the new units are
        // there.
        int newType, newCount, delay;
    } cases[] = {
        {.name = "Parasite",
         .data = {.time = 300, .count = 2, .team = TEAM_PLAYER, .type = SMALL_SPIDER},
         .newType = SMALL_SPIDER,
         .newCount = 2,
         .delay = 4},
        {.name = "Zombie",
         .data = {.team = TEAM_PLAYER},
         .newType = ZOMBIE,
         .newCount = 1,
         .delay = 151},
    };
    for (const auto& row : cases) {
        test.clearField();
        GameUnit& man = target();
        man.addCast(row.name, row.data);
        man.haveDemage({.damage = 2 * DUMMY_HP});
        const auto countNewUnits = [&] {
            return std::ranges::count_if(test.battle.manArray(), [&](const GameUnit* unit) {
                // The newcomers belong to the team given with the effect, not to that of the dead
                // enemy.
                return unit->type == row.newType && unit->team == TEAM_PLAYER;
            });
        };
        // The limit must stay above the longest delay in the table, 151.
        const int delay = test.runUntil([&] { return countNewUnits() == row.newCount; }, 200);
        EXPECT_EQ(delay, row.delay) << row.name;
    }
}

TEST_F(CastsTest, AZombiesMarkIsPassedOnWithEveryBlow) {
    GameUnit& man = target();
    GameUnit& other = test.dummy({520, 400}, TEAM_PLAYER);
    man.addCast("Zombie", {.time = 500, .team = 7});
    // The marked unit is the one who strikes, and his victim gets the mark, even from a unit of
    // another team.
    man.setDamage(other);
    EXPECT_TRUE(other.isHaveCast("Zombie"));
}

// ---- stuns, other figures and other teams

TEST_F(CastsTest, ARenewedStunHoldsAWalkerNoLongerButShowsLonger) {
    GameUnit& orc = test.walker(ORC);
    test.game.run(10);
    const Vec2 place = orc.position();
    orc.addCast("Stun", {.time = 60});
    test.game.run(20);
    // Counted from the first stun, this one comes at tick 20 and so ends at tick 80. At tick 63
    // the orc is still held, by tick 80 he has moved though he is still frozen, and at tick 81 he
    // is free. The hold is over soon after the first 60 ticks, but the freeze follows the second
    // stun.
    orc.addCast("Stun", {.time = 60});

    test.game.run(43);
    EXPECT_EQ(orc.position(), place);
    test.game.run(17);
    EXPECT_NE(orc.position(), place);
    EXPECT_TRUE(orc.isFreeze);
    test.game.run(1);
    EXPECT_FALSE(orc.isFreeze);
    EXPECT_FALSE(orc.isHaveCast("Stun"));
}

TEST_F(CastsTest, NauseaHoldsAWalkerForAsLongAsItIsRefreshed) {
    GameUnit& orc = test.walker(ORC);
    const Vec2 place = orc.position();
    // Five refreshes, 20 ticks apart, have to hold him for 100 ticks without a gap.
    for (int i = 0; i < 5; ++i) {
        orc.addCast("Vomiting", {});
        test.game.run(20);
    }
    EXPECT_EQ(orc.position(), place);
}

TEST_F(CastsTest, FearDrivesAStunnedWalkerBackAndStunsAllOthers) {
    GameUnit& orc = test.walker(ORC, 50);
    test.game.run(5);
    const float x = orc.position().x;
    orc.addCast("Stun", {.time = 100});
    // Fear must get the better of the stun, which has 100 ticks to run: within 30 ticks the orc is
    // more than 10 further back.
    orc.addCast("FearRun", {.time = 60});
    test.game.run(30);
    EXPECT_LT(orc.position().x, x - 10);

    // He was put on the field and walks no road, so he has no way to run back along and is stunned
    // instead.
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {300, 300});
    knight.addCast("FearRun", {.time = 60});
    EXPECT_TRUE(knight.isHaveCast("Stun"));
}

TEST_F(CastsTest, AUnitHitInDeadlyIceVanishesAndPaysItsCoins) {
    int deaths = 0;
    test.game.observer.addEventListener(test.battle.scope, MONSTER_DIE,
                                        [&](auto&&...) { ++deaths; });
    GameUnit& man = target();
    const int money = test.battle.money();
    man.addCast("StunIce", {.isCanKill = true});
    test.game.run(3);
    // A blow of 5 is far less than his health, so it is the ice that kills him. He doesn't die at
    // once, but within the next 3 ticks.
    man.haveDemage({.damage = 5});
    EXPECT_FALSE(man.isDead);
    test.game.run(3);
    EXPECT_TRUE(man.isDead);
    EXPECT_EQ(test.battle.money(), money + man.coinsCount);
    // His coins are paid, but no MONSTER_DIE is sent, so whoever counts deaths by that event
    // misses him.
    EXPECT_EQ(deaths, 0);
    // The battle has to run on without an error after he is gone.
    test.game.run(60);
}

TEST_F(CastsTest, ASheepWalksOnAndABonusThatEndsMeanwhileDoesNotReturn) {
    GameUnit& orc = test.walker(ORC, 30);
    const double armor = orc.armor;
    test.game.run(5);
    orc.addCast("AddArmor", {.time = 50, .armor = 40});
    orc.addCast("Hex", {.time = 100});
    EXPECT_EQ(orc.type, SHEEP);
    EXPECT_EQ(orc.armor + orc.magicArmor, 0);
    const float x = orc.position().x;
    // Tick 90 of the hex: the armour bonus ended at tick 50, while he was a sheep. When he turns
    // back after tick 100, he must have his first armour and not 40 more.
    test.game.run(90);
    EXPECT_GT(orc.position().x, x + 20);
    test.game.run(20);
    EXPECT_EQ(orc.type, ORC);
    EXPECT_EQ(orc.armor, armor);

    // A hero keeps his own figure under a hex, but still can't be ordered about.
    orc.isHero = true;
    orc.addCast("Hex", {.time = 100});
    EXPECT_EQ(orc.type, ORC);
    const Vec2 post = orc.pointToStay;
    moveCommand(orc, {500, 400}, {.isStayPoint = true});
    EXPECT_EQ(orc.pointToStay, post) << "he takes no orders";
}

// Hex, Crazy and Tame must let a skill that has begun take effect, and must lift earlier stuns.
// Stun is in the table as the opposite case.
TEST_F(CastsTest, AUnitThatLosesItsWillFinishesItsSkillAndIsFreeOfEarlierStuns) {
    constexpr int WITCH = 504;
    const struct {
        const char* name;
        bool finishesItsSkill, isFreeOfEarlierStuns;
    } cases[] = {
        {"Hex", true, true}, {"Crazy", true, true}, {"Tame", true, true}, {"Stun", false, false}};
    for (const auto& [name, finishesItsSkill, isFreeOfEarlierStuns] : cases) {
        SCOPED_TRACE(name);
        test.clearField();
        GameUnit& witch = test.walker(WITCH, 50);
        witch.currentPoint = 95;  // so near the end of the road the witch summons nobody
        castOnly(witch);
        const GameUnit& knight = test.dummy(witch.position() + Vec2{100, 0}, TEAM_PLAYER, KNIGHT);
        // The knight has to be alive at this moment, since his stun is what shows below whether
        // the skill was finished.
        const auto isCasting = [&] { return witch.currentAnim == ANIM_CAST && !knight.isDead; };
        ASSERT_NE(test.runUntil(isCasting, 1000), -1);
        witch.addCast(name, {.time = 200});
        test.game.run(20);
        const bool isHeldByRoots = knight.isHaveCast("Stun");
        EXPECT_EQ(isHeldByRoots, finishesItsSkill);

        test.clearField();
        GameUnit& orc = test.walker(ORC, 50);
        // One dummy on each side of the orc and from different teams, so he finds an opponent
        // whichever team he ends up in.
        test.dummy(orc.position() + Vec2{-90, 0});
        test.dummy(orc.position() + Vec2{90, 0}, TEAM_PLAYER);
        // This stun would last 200 ticks, and the check comes after 50. If he has moved by then,
        // the later effect must have freed him.
        orc.addCast("StunElectric", {.time = 200});
        test.game.run(10);
        const Vec2 place = orc.position();
        orc.addCast(name, {.time = 100});
        test.game.run(40);
        EXPECT_EQ(orc.position() != place, isFreeOfEarlierStuns);
        EXPECT_EQ(!orc.isPaused, isFreeOfEarlierStuns);
    }
}

TEST_F(CastsTest, AFigureRunsExactlyWhileItsUnitMoves) {
    constexpr int LONGEST_START = 3;  // ticks that a unit may run on the spot when it sets off
    const std::array effects{"Stun",    "StunElectric", "StunIce", "StunStone", "Vomiting",
                             "FearRun", "Hex",          "Crazy",   "Tame"};
    // Goes tick by tick and compares the clip with the change of position. Both effects are over
    // after about 60 of the 150 ticks, so the rest shows whether he walks properly again. A failed
    // ASSERT leaves just this lambda, and the next pair is still tried.
    const auto checkWalk = [&](const GameUnit& orc) {
        int steps = 0, ticksOnTheSpot = 0;
        for (int tick = 0; tick < 150; ++tick) {
            const Vec2 place = orc.position();
            test.game.frame();
            const bool isRunning = orc.mcGuy->isPlaying() && orc.currentAnim == orc.anim_run.get();
            const bool isMoving = orc.position() != place;
            if (isMoving) ++steps;
            const bool runsOnTheSpot = isRunning && !isMoving;
            // Counts ticks in a row, so single ticks on the spot don't add up over the whole walk.
            ticksOnTheSpot = runsOnTheSpot ? ticksOnTheSpot + 1 : 0;
            ASSERT_TRUE(isRunning || !isMoving) << "glides after " << tick << " ticks";
            ASSERT_LE(ticksOnTheSpot, LONGEST_START)
                << "runs on the spot after " << tick << " ticks";
        }
        // Without this, a unit that stands still for good would pass.
        EXPECT_GT(steps, 0);
    };
    for (const std::string first : effects) {
        for (const std::string second : effects) {
            SCOPED_TRACE(testing::Message() << first << ", then " << second);
            test.clearField();
            GameUnit& orc = test.walker(ORC, 50);
            test.game.run(10);
            orc.addCast(first, {.time = 60});
            test.game.run(10);
            orc.addCast(second, {.time = 60});
            checkWalk(orc);
        }
    }
}

TEST_F(CastsTest, AUnitStunnedByLightningChangesItsPoseEveryThirdTick) {
    GameUnit& man = target();
    std::vector<int> poses;
    const auto recordPoses = [&](int time) {
        for (int tick = 0; tick < time; ++tick) {
            test.game.frame();
            poses.push_back(man.mcGuy->frame());
        }
    };
    man.addCast("StunElectric", {.time = 60});
    recordPoses(10);
    man.addCast("StunElectric", {.time = 60});
    recordPoses(6);
    // Frames 1 and 10 take turns of three ticks, except that the first turn has two. The second
    // stun comes after ten ticks, in the middle of a turn, and frame 10 then stays for 2 + 5 = 7
    // ticks in a row before the next change.
    EXPECT_THAT(poses, testing::ElementsAre(1, 1, 10, 10, 10, 1, 1, 1, 10, 10,  //
                                            10, 10, 10, 10, 10, 1));
}

TEST_F(CastsTest, ACrazyUnitIsEverybodysEnemyForTheTimeLastGiven) {
    GameUnit& man = target();
    man.addCast("Crazy", {.time = 200});
    // A crazy unit gets a team number from 1000 up, so he belongs to neither side.
    EXPECT_GE(man.team, 1000);
    test.game.run(10);
    // The later time replaces the earlier one even though it is shorter. He is still crazy 89
    // ticks after this and himself again after 92, though the first effect would have gone on for
    // 190.
    man.addCast("Crazy", {.time = 90});
    test.game.run(89);
    EXPECT_GE(man.team, 1000);
    test.game.run(3);
    EXPECT_EQ(man.team, TEAM_ENEMY);
}

}  // namespace
}  // namespace ravel
