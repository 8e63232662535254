// Spiders, their eggs and their ends, and the two creatures that are made to burst.
#include "battle/ai/States.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "support/EnemySkills.h"

namespace ravel {
namespace {

constexpr int SHEEP = 5, RABBIT = 30, BIRD = 52;
constexpr int SMALL = 81, MOTHER = 82, ALIEN = 83, SMALL_GREEN = 84, GREEN = 85, BROWN = 87;

struct SpidersTest : EnemySkills {
    auto count(int type) const {
        return std::ranges::count_if(test.battle.manArray(), [type](const GameUnit* man) {
            return man->type == type && !man->isDead;
        });
    }
    static void kill(GameUnit& man) { man.haveDemage({.damage = 2 * DUMMY_HP}); }
};

TEST_F(SpidersTest, ASmallOneBitesOnceAndIsGoneWithoutADeath) {
    int deaths = 0;
    test.game.observer.addEventListener(test.battle.scope, MONSTER_DIE,
                                        [&](auto&&...) { ++deaths; });
    const int money = test.battle.money();
    GameUnit& spider = test.walker(SMALL, 50);
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {550, 400});
    knight.damage.setBase(0);
    knight.hp = knight.maxHp = DUMMY_HP;
    ASSERT_NE(test.runUntil([&] { return spider.isDead; }, 400), -1);
    EXPECT_GT(lost(knight), 0);
    EXPECT_LE(lost(knight), 32);
    EXPECT_EQ(deaths, 0);
    EXPECT_EQ(test.battle.money(), money);
}

TEST_F(SpidersTest, AnEggHatchesEvenIfItsMotherHasDied) {
    GameUnit& mother = test.walker(MOTHER, 50);
    mother.speed.setBase(0);
    ASSERT_NE(test.runUntil([&] { return mother.currentAnim == ANIM_CAST; }, 610), -1);
    mother.addCast("Stun", {.time = 30});
    test.game.run(20);
    mother.death();
    EXPECT_EQ(count(SMALL), 0);
    EXPECT_NEAR(test.runUntil([&] { return count(SMALL) == 3; }, 200), 60 + 38 - 10, 4);
    EXPECT_EQ(test.battle.manArray().back()->team, TEAM_ENEMY);
}

TEST_F(SpidersTest, SmallSpidersComeOutOfDeadGreenOnesAndOfAnAliensVictims) {
    kill(test.walker(GREEN, 50));
    test.game.run(7);
    EXPECT_EQ(count(SMALL_GREEN), 2);

    GameUnit& alien = test.dummy({300, 400}, TEAM_ENEMY, ALIEN);
    GameUnit& knight = victim(340);
    alien.setDamage(knight);
    alien.death();
    kill(knight);
    test.game.run(7);
    EXPECT_EQ(count(SMALL), 2);
}

TEST_F(SpidersTest, BrownOnesSetEachOtherOff) {
    GameUnit& first = test.dummy({500, 400}, TEAM_ENEMY, BROWN);
    GameUnit& second = test.dummy({530, 400}, TEAM_ENEMY, BROWN);
    second.hp = 10;
    const GameUnit& friendly = test.dummy({480, 410});
    const GameUnit& far = victim(580, 410);
    kill(first);
    EXPECT_TRUE(first.isDead && second.isDead);
    EXPECT_GE(lost(friendly), 100);
    EXPECT_GE(lost(far), 100);
}

TEST_F(SpidersTest, ARabbitBurstsAtItsFirstSwingOrItsDeath) {
    for (const bool isKilled : {false, true}) {
        test.clearField();
        GameUnit& rabbit = test.put(RABBIT, TEAM_PLAYER, {500, 400});
        GameUnit& orc = test.walker(ORC, 55);  // one who walks no road is not looked for
        orc.speed.setBase(0);
        orc.hp = orc.maxHp = DUMMY_HP;
        const GameUnit& bird = test.dummy({530, 400}, TEAM_ENEMY, BIRD);
        if (isKilled) kill(rabbit);
        ASSERT_NE(test.runUntil([&] { return rabbit.model->isRemoved(); }, 300), -1);
        EXPECT_EQ(lost(orc), 50);
        EXPECT_EQ(lost(bird), 0);
    }
}

TEST_F(SpidersTest, ASheepGoesOffAfterHalfAMinuteDeadOrAlive) {
    for (const bool isKilled : {false, true}) {
        test.clearField();
        GameUnit& sheep = test.dummy({500, 400}, TEAM_PLAYER, SHEEP);
        const GameUnit& orc = test.dummy({520, 410});
        const GameUnit& knight = victim(480, 410);
        test.game.run(400);
        if (isKilled) kill(sheep);
        EXPECT_NEAR(test.runUntil([&] { return orc.hp < DUMMY_HP; }, 1000), 29 * 31 - 400, 3);
        EXPECT_EQ(lost(orc), 10000);
        EXPECT_EQ(lost(knight), 0);
        EXPECT_TRUE(sheep.isDead);
    }
}

// ---- skills that no unit has yet

struct SpareSkills : SpidersTest {
    /// Who does nothing but use that skill, beside a knight who would not survive a blow.
    GameUnit& bearer(const char* entry) {
        constexpr int ARMORED = 43;
        GameUnit& man = test.walker(ARMORED, 50);
        man.unitAiManager.setBase(std::make_shared<AIManager>(
            makeStates(man, std::vector<std::string>{"CastSpellsState"})));
        man.hp = man.maxHp = DUMMY_HP;
        man.range.setBase(200);
        man.addSpells(std::array{Record::parse(entry)});
        return man;
    }
    GameUnit& knight = victim(540, 420);
};

TEST_F(SpareSkills, BristlesHurtWhoeverIsNearWhenTheyAreHit) {
    bearer(R"({"name": "BristleSpell", "damage": 9})").haveDemage({.damage = 5});
    EXPECT_EQ(lost(knight), 9);
}

TEST_F(SpareSkills, AGhostStartsOutOfItsBodyWithAHit) {
    GameUnit& man = bearer(R"({"name": "FireBallSpell"})");
    const auto figures = [&man] { return man.mcGuyContainer->children().size(); };
    const std::size_t before = figures();
    man.haveDemage({.damage = 5});
    EXPECT_EQ(figures(), before + 1);
    test.game.run(30);
    EXPECT_EQ(figures(), before);
}

TEST_F(SpareSkills, SomeTalkAndTwinkleToThemselves) {
    const auto showsMoreWithin = [&](const Group& group, int limit) {
        const std::size_t before = group.children().size();
        return test.runUntil([&] { return group.children().size() > before; }, limit) != -1;
    };
    const char* talk = R"({"name": "SayTextSpell", "time": 40, "texts": ["Shop.buy"]})";
    EXPECT_TRUE(showsMoreWithin(*bearer(talk).model, 41));
    EXPECT_TRUE(showsMoreWithin(*bearer(R"({"name": "SomeSpell"})").mcGuyContainer, 670));
}

TEST_F(SpareSkills, WhomTheSpiritBurnsComesBackAsAMinotaur) {
    constexpr int MINOTAUR = 49;
    bearer(R"({"name": "SpiritSpell1", "reloading": 100, "damage": 1000})");
    knight.hp = 100;
    ASSERT_NE(test.runUntil([&] { return knight.isDead; }, 400), -1);
    EXPECT_NE(test.runUntil([&] { return count(MINOTAUR) == 1; }, 200), -1);
}

}  // namespace
}  // namespace ravel
