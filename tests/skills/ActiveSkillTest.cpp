/*
 * Registers small test spells under a name, gives them to a knight through a record and counts
 * their effects while the battle runs. One test interrupts a cast by a stun or a death and checks
 * when the effect still comes; the other checks that a spell which declared itself ready is cast
 * without a second question. The counters live in the tests, and the spells only refer to them.
 */
#include "battle/BattleKinds.h"
#include "battle/ai/States.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

/// Counts its effects.
class Probe final : public ActiveSkill {
public:
    Probe(GameUnit& man, const Record& entry, Rules given, int& effects)
        : ActiveSkill(man, entry, std::move(given)), effects_(effects) {}

private:
    // The count is at least 1 after the increment, so the attack always reports success.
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
    // A stun under KeepsCount only delays the effect, under Restarts it costs a whole reload, and
    // under Nothing it changes nothing. A killed knight's effect still comes on time unless
    // isDroppedWithUnit is set.
    for (const Case& row : {Case{Cancel::KeepsCount, false, false, 0, 1},
                            {Cancel::Restarts, false, false, 0, 0},
                            {Cancel::Nothing, false, false, 1, 1},
                            {Cancel::KeepsCount, false, true, 1, 1},
                            {Cancel::KeepsCount, true, true, 0, 0}}) {
        // Declared before the battle, so it is destroyed after it and the Probe's reference stays
        // valid.
        int effects = 0;
        TestBattle test;
        test.game.shared<BattleKinds>().spells.add(
            "Probe", [&](GameUnit& man, const Record& entry) {
                // Reloaded makes the first cast ready at once; otherwise the wait of 50 ticks
                // below would be too short for a reload of 300.
                const ActiveSkill::Rules rules{.attackTime = 10,
                                               .firstCount = ActiveSkill::FirstCount::Reloaded,
                                               .cancel = row.cancel,
                                               .isDroppedWithUnit = row.isDroppedWithUnit};
                return std::make_unique<Probe>(man, entry, rules, effects);
            });
        GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {510, 310});
        knight.addSpells(std::array{Record::parse(R"({"name": "Probe", "reloading": 300})")});
        ASSERT_GE(test.runUntil([&] { return knight.currentAnim == ANIM_CAST; }, 50), 0);
        if (row.isKilled) {
            knight.death();
        } else {
            knight.addUrgentState(StunState(knight, 20));
        }
        // The attack takes 10 ticks, so nothing may happen in the first 9 and the next one
        // decides.
        test.game.run(9);
        EXPECT_EQ(effects, 0);
        test.game.run(1);
        EXPECT_EQ(effects, row.soon);
        // This makes 210 ticks since the interruption, less than the reload of 300, so a second
        // full cycle cannot blur the count.
        test.game.run(200);
        EXPECT_EQ(effects, row.later);
    }
}

/// As one that draws an enemy by lot and then finds that he flies.
class Fickle final : public Spell {
public:
    Fickle(GameUnit& man, int& casts) : Spell(man), casts_(casts) {}

    // The answer flips with each call, beginning with true. If the state asked once more before
    // casting, it would hear false and execute would never run.
    bool isSelect() override { return isWilling_ = !isWilling_; }
    bool execute() override { return ++casts_; }

private:
    int& casts_;
    bool isWilling_ = false;
};

TEST(CastSpellsState, CastsWhatWasReadyWithoutAskingAgain) {
    int casts = 0;
    TestBattle test;
    test.game.shared<BattleKinds>().spells.add("Fickle", [&](GameUnit& man, const Record&) {
        return std::make_unique<Fickle>(man, casts);
    });
    test.put(KNIGHT, TEAM_PLAYER, {510, 310})
        .addSpells(std::array{Record::parse(R"({"name": "Fickle"})")});
    test.game.run(30);
    EXPECT_GT(casts, 0);
}

}  // namespace
}  // namespace ravel
