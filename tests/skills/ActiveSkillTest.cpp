#include "battle/BattleKinds.h"
#include "battle/ai/States.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

/// Counts its effects.
class Probe final : public ActiveSkill {
public:
    Probe(GameUnit& man, const Record& entry, Rules given, int& effects)
        : ActiveSkill(man, entry, std::move(given)), effects_(effects) {}

private:
    bool doAttack() override { return ++effects_; }
    int& effects_;
};

TEST(ActiveSkill, WhatAnOrderOrADeathDoesToACastIsUpToItsRules) {
    using Cancel = ActiveSkill::Cancel;
    struct Case {
        Cancel cancel;
        bool isDroppedWithUnit, isKilled;
        int soon, later;  ///< effects when the first is due, and well before a whole reload
    };
    for (const Case& row : {Case{Cancel::KeepsCount, false, false, 0, 1},
                            {Cancel::Restarts, false, false, 0, 0},
                            {Cancel::Nothing, false, false, 1, 1},
                            {Cancel::KeepsCount, false, true, 1, 1},
                            {Cancel::KeepsCount, true, true, 0, 0}}) {
        int effects = 0;
        TestBattle test;
        test.game.shared<BattleKinds>().spells.add(
            "Probe", [&](GameUnit& man, const Record& entry) {
                const ActiveSkill::Rules rules{.attackTime = 10,
                                               .firstCount = ActiveSkill::FirstCount::Full,
                                               .cancel = row.cancel,
                                               .isDroppedWithUnit = row.isDroppedWithUnit};
                return std::make_unique<Probe>(man, entry, rules, effects);
            });
        GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {510, 310});
        knight.addSpells(std::array{Record::parse(R"({"name": "Probe", "reloading": 300})")});
        ASSERT_GE(test.runUntil([&] { return knight.currentAnim == ANIM_CAST; }, 50), 0);
        row.isKilled ? knight.death() : knight.addUrgentState(StunState(knight, 20));
        test.game.run(9);
        EXPECT_EQ(effects, 0);
        test.game.run(1);
        EXPECT_EQ(effects, row.soon);
        test.game.run(200);
        EXPECT_EQ(effects, row.later);
    }
}

TEST(KnightStunSpell, FollowsASwingAndThenReloads) {
    constexpr int SECOND_KNIGHT = 101;
    TestBattle test(straightRoad(), skills::registerAll);
    GameUnit& knight = test.put(SECOND_KNIGHT, TEAM_PLAYER, {510, 390});
    GameUnit& orc = test.walker(ORC, 45);
    orc.hp = orc.maxHp = knight.hp = knight.maxHp = 1e5;
    const auto isBashing = [&] { return knight.currentAnim == ANIM_CAST3; };

    ASSERT_GT(test.runUntil(isBashing), 135);
    const double before = orc.hp;
    EXPECT_EQ(test.runUntil([&] { return orc.isHaveCast("Stun"); }), 12);
    EXPECT_EQ(before - orc.hp, 15);
    test.game.run(70);
    const int rest = 70 + test.runUntil(isBashing);
    EXPECT_GT(rest, 270);
    EXPECT_LT(rest, 270 + 80);
}

TEST(KnightArmorSpell, ShieldsTheFriendsAroundHimOnceAnEnemyIsOnTheGround) {
    constexpr int SIXTH_KNIGHT = 105, BIRD = 52;
    TestBattle test(straightRoad(), skills::registerAll);
    const auto standing = [&](int type, int team, Vec2 place) -> GameUnit& {
        GameUnit& unit = test.put(type, team, place);
        unit.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        unit.hp = unit.maxHp = 1e5;
        return unit;
    };
    GameUnit& knight = test.put(SIXTH_KNIGHT, TEAM_PLAYER, {510, 390});
    const GameUnit& near = standing(KNIGHT, TEAM_PLAYER, {500, 420});
    const GameUnit& far = standing(KNIGHT, TEAM_PLAYER, {800, 400});
    const auto isShielded = [&] { return knight.armor == 100; };
    standing(BIRD, TEAM_ENEMY, {520, 440});
    EXPECT_EQ(test.runUntil(isShielded, 700), -1);

    const GameUnit& orc = standing(ORC, TEAM_ENEMY, {550, 390});
    ASSERT_GT(test.runUntil(isShielded, 100), 20);
    EXPECT_EQ(near.armor, 100);
    EXPECT_EQ(far.armor + orc.armor, 0);
    EXPECT_EQ(test.runUntil([&] { return !isShielded(); }), 121);
    EXPECT_EQ(knight.armor, knight.data.armor);
}

}  // namespace
}  // namespace ravel
