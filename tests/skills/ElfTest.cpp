/*
 * Checks the archer's skills, both those he casts himself and one whose arrows are shot by his
 * tower. The battles run on a straight road with all skills registered, and each archer gets the
 * skill under test on top of his own through addSpells. The tests then run the clock and read the
 * outcome from health, casts, range, money or the arrows shown on the tower. Damage of 10000 for
 * each arrow makes hits countable, because smaller losses from ordinary shots don't reach the next
 * ten thousand.
 */
#include "battle/towers/Tower.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr int BIRD = 52;

/// Builds a tower of that level on the only spot, and returns its archer, who gets one more skill.
GameUnit& addTowerWithElf(TestBattle& test, int level, const char* entry) {
    // The level has to be set first, because the archer who gets the skill is taken from the
    // tower's warriors.
    Tower& tower = *test.battle.towerArray()[0];
    tower.setLevel(TowerCard(test.game.cardDefinitions, {.name = "Elf", .level = 9}), level);
    GameUnit& elf = *tower.warriors()[0];
    elf.addSpells(std::array{Record::parse(entry)});
    return elf;
}

TEST(ElfFearSpell, OnlyWalkersRunAwayAndOnlyFromArrowsThatHurt) {
    constexpr int TREE = 59;  // arrows can't hurt it
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& elf = test.dummy({500, 400}, TEAM_PLAYER, ELF);
    elf.addSpells(
        std::array{Record::parse(R"({"name": "ElfFearSpell", "chance": 1, "time": 60})")});
    GameUnit& walker = test.walker(ORC, 45);
    GameUnit& tree = test.walker(TREE, 45);
    GameUnit& guard = test.dummy({480, 400});
    // All three take the same blow, and a chance of 1 leaves nothing to luck. The guard differs
    // from the walker only in that he walks no road.
    for (GameUnit* man : {&walker, &tree, &guard})
        elf.setDamage(*man, {.damage = 1, .subType = SubType::ARROW});
    EXPECT_TRUE(walker.isHaveCast("FearRun"));
    EXPECT_FALSE(tree.isHaveCast("FearRun"));
    EXPECT_FALSE(guard.isHaveCast("FearRun"));
}

TEST(ElfTowerSpell, TheTowersArrowsHitTheMostDangerousEnemyEvenAfterTheArchersDeath) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& elf =
        addTowerWithElf(test, 1, R"({"name": "ElfTowerSpell", "reloading": 60, "damage": 10000})");
    const Tower& tower = *elf.parentTower;
    const GameUnit& farther = test.dummy({420, 400});
    const GameUnit& bird = test.dummy({560, 380}, TEAM_ENEMY, BIRD);
    // A result above 0 rules out both a timeout, which gives -1, and a tower that was cooling down
    // from the start.
    ASSERT_GT(test.runUntil([&] { return tower.coolDown > 0; }, 200), 0);
    EXPECT_GE(tower.coolDown, 59);
    elf.death();
    const auto countShownArrows = [&] {
        return std::ranges::count(tower.building().shownParts(), "Arrow",
                                  &BoneSprite::ShownPart::name);
    };
    EXPECT_EQ(countShownArrows(), 0);
    const int timeToFirstArrow = test.runUntil([&] { return countShownArrows() > 0; }, 200);
    EXPECT_GT(timeToFirstArrow, 90);
    EXPECT_EQ(countShownArrows(), 1) << "the arrows return one after the other";
    // Brings the time since the archer's death to 120 ticks, however long the first arrow took.
    test.game.run(120 - timeToFirstArrow);
    EXPECT_EQ(countShownArrows(), 3);
    // The division drops what ordinary shots have added: a loss of 30500 counts as 3 hits, one for
    // each arrow shown.
    EXPECT_EQ(static_cast<int>((DUMMY_HP - bird.hp) / 10000), countShownArrows());
    EXPECT_GT(farther.hp, DUMMY_HP - 10000);
}

TEST(GendalfSpell, OneEagleAtATimeBringsCoinsAndLongerShots) {
    TestBattle test(straightRoad(), skills::registerAll);
    constexpr const char* ENTRY =
        R"({"name": "GendalfSpell", "reloading": 30, "time": 600, "count": 50, "range": 40})";
    std::vector<GameUnit*> elves{&test.put(ELF, TEAM_PLAYER, {500, 400}),
                                 &test.put(ELF, TEAM_PLAYER, {520, 420})};
    for (GameUnit* elf : elves) elf->addSpells(std::array{Record::parse(ENTRY)});
    const GameUnit& knight = test.dummy({510, 400}, TEAM_PLAYER, KNIGHT);
    test.dummy({600, 400});
    const int money = test.battle.money();
    // The archers share one eagle, so the money must grow by 50 and not by 100, and the check
    // after another 100 ticks must still find the same sum.
    ASSERT_GT(test.runUntil([&] { return test.battle.money() > money; }, 300), 120);
    EXPECT_EQ(test.battle.money() - money, 50);
    test.game.run(40);
    for (const GameUnit* elf : elves) EXPECT_EQ(elf->range, elf->data.range + 40);
    EXPECT_EQ(knight.range, knight.data.range);
    test.game.run(60);
    EXPECT_EQ(test.battle.money() - money, 50);
}

TEST(ElfArrowsSpell, TheArcherShootsAtTheNextEnemyWhenTheFirstDies) {
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& elf = test.dummy({500, 400}, TEAM_PLAYER, ELF);
    // Both enemies are within this range, the first 50 to the left and the second 90 to the right,
    // so the side he faces tells whom he is shooting at.
    elf.range.setBase(120);
    elf.addSpells(std::array{
        Record::parse(R"({"name": "ElfArrowsSpell", "reloading": 60, "damage": 10000})")});
    Spell& volley = *elf.spells().back();
    GameUnit& first = test.dummy({450, 400});
    const GameUnit& second = test.dummy({590, 400});
    ASSERT_GE(test.runUntil([&] { return volley.isSelect(); }, 100), 30);
    volley.execute();
    EXPECT_EQ(elf.leftOrRight(), -1);
    constexpr int AIMING = 11, FLIGHT = 25;
    test.game.run(AIMING + FLIGHT);
    EXPECT_EQ(DUMMY_HP - first.hp, 10000);
    first.death();
    // Of six arrows one has hit and two are lost in flight, which leaves three for the second
    // enemy: 3 * 10000 = 30000.
    test.game.run(80);
    EXPECT_EQ(elf.leftOrRight(), 1);
    // Two of the six arrows were already flying at the first enemy when he died.
    EXPECT_EQ(DUMMY_HP - second.hp, 30000);
}

}  // namespace
}  // namespace ravel
