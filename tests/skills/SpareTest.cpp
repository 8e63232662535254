// Checks skills that no unit has yet.
#include "support/EnemySkills.h"

namespace ravel {
namespace {

// Adds a knight for the skills to work on. He can be made here because the battle belongs to the
// base, which is built before the members.
struct SpareSkills : EnemySkills {
    /// Adds an enemy who does nothing but use that skill, near `knight`.
    GameUnit& addBearerOf(const char* entry) {
        constexpr int ARMORED = 43;
        GameUnit& man = test.walker(ARMORED, 50);
        castOnly(man);
        // Enough hp to survive the small hits with which the tests set off a skill.
        man.hp = man.maxHp = DUMMY_HP;
        man.range.setBase(200);
        man.addSpells(std::array{Record::parse(entry)});
        return man;
    }
    GameUnit& knight = victim(540, 420);
};

TEST_F(SpareSkills, BristlesHurtEnemiesNearbyWhenTheirBearerIsHit) {
    // No frames run between the hit and the check, so the bristles must strike during haveDemage.
    // They deal their own 9, not the 5 received.
    addBearerOf(R"({"name": "BristleSpell", "damage": 9})").haveDemage({.damage = 5});
    EXPECT_EQ(lostHp(knight), 9);
}

TEST_F(SpareSkills, AHitShowsTheFigureASecondTimeForAMoment) {
    GameUnit& man = addBearerOf(R"({"name": "FireBallSpell"})");
    const auto figures = [&man] { return man.mcGuyContainer->children().size(); };
    const std::size_t before = figures();
    man.haveDemage({.damage = 5});
    EXPECT_EQ(figures(), before + 1);
    test.game.run(30);
    EXPECT_EQ(figures(), before);
}

TEST_F(SpareSkills, SomeOnlyTalkOrShowAnEffect) {
    addBearerOf(R"({"name": "SayTextSpell", "time": 40, "texts": ["Shop.buy"]})");
    // Finds the speech by the name of its node. The limit of 41 is one frame more than the skill's
    // time.
    const auto isTalking = [&] { return test.battle.mcEffectsContainer->find("help") != nullptr; };
    EXPECT_NE(test.runUntil(isTalking, 41), -1);
    const Group& figure = *addBearerOf(R"({"name": "SomeSpell"})").mcGuyContainer;
    const std::size_t before = figure.children().size();
    EXPECT_NE(test.runUntil([&] { return figure.children().size() > before; }, 670), -1);
}

TEST_F(SpareSkills, AnEnemyBurntByTheSpiritReturnsAsAMinotaur) {
    constexpr int MINOTAUR = 49;
    addBearerOf(R"({"name": "SpiritSpell1", "reloading": 100, "damage": 1000})");
    knight.hp = 100;
    ASSERT_NE(test.runUntil([&] { return knight.isDead; }, 400), -1);
    // Counts units of that type in the battle, so a second minotaur would fail the test too.
    EXPECT_NE(test.runUntil([&] { return count(MINOTAUR) == 1; }, 200), -1);
}

}  // namespace
}  // namespace ravel
