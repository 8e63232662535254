#include "battle/BattleKinds.h"
#include "battle/ai/States.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

/// Counts how often it has taken effect.
class CountingSkill final : public ActiveSkill {
public:
    CountingSkill(GameUnit& man, const Record& entry, Rules given, int& effects)
        : ActiveSkill(man, entry, std::move(given)), effects_(effects) {}

private:
    bool doAttack() override {
        ++effects_;
        return true;
    }
    int& effects_;
};

TEST(ActiveSkill, ItsRulesDecideWhatAnOrderOrADeathDoesToACast) {
    using Cancel = ActiveSkill::Cancel;
    struct Case {
        Cancel cancel;
        bool isDroppedWithUnit, isKilled;
        int effectsAtFirstTime, effectsLater;  ///< when the first is due, and 200 ticks later
    };
    for (const Case& row : {Case{Cancel::KeepsCount, false, false, 0, 1},
                            {Cancel::Restarts, false, false, 0, 0},
                            {Cancel::Nothing, false, false, 1, 1},
                            {Cancel::KeepsCount, false, true, 1, 1},
                            {Cancel::KeepsCount, true, true, 0, 0}}) {
        int effects = 0;
        TestBattle test;
        test.game.shared<BattleKinds>().spells.add(
            "CountingSkill", [&](GameUnit& man, const Record& entry) {
                const ActiveSkill::Rules rules{.attackTime = 10,
                                               .firstCount = ActiveSkill::FirstCount::Reloaded,
                                               .cancel = row.cancel,
                                               .isDroppedWithUnit = row.isDroppedWithUnit};
                return std::make_unique<CountingSkill>(man, entry, rules, effects);
            });
        GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {510, 310});
        knight.addSpells(
            std::array{Record::parse(R"({"name": "CountingSkill", "reloading": 300})")});
        ASSERT_GE(test.runUntil([&] { return knight.currentAnim == ANIM_CAST; }, 50), 0);
        if (row.isKilled) {
            knight.death();
        } else {
            knight.addUrgentState(StunState(knight, 20));
        }
        test.game.run(9);
        EXPECT_EQ(effects, 0);
        test.game.run(1);
        EXPECT_EQ(effects, row.effectsAtFirstTime);
        test.game.run(200);
        EXPECT_EQ(effects, row.effectsLater);
    }
}

/// Is ready every second time it is asked, like a skill that chooses a random enemy and can't hit
/// flyers.
class SelectableEverySecondTime final : public Spell {
public:
    SelectableEverySecondTime(GameUnit& man, int& casts) : Spell(man), casts_(casts) {}

    bool isSelect() override {
        isSelectable_ = !isSelectable_;
        return isSelectable_;
    }
    bool execute() override {
        ++casts_;
        return true;
    }

private:
    int& casts_;
    bool isSelectable_ = false;
};

TEST(CastSpellsState, CastsAReadySkillWithoutAskingItAgain) {
    int casts = 0;
    TestBattle test;
    test.game.shared<BattleKinds>().spells.add(
        "SelectableEverySecondTime", [&](GameUnit& man, const Record&) {
            return std::make_unique<SelectableEverySecondTime>(man, casts);
        });
    GameUnit& knight = test.put(KNIGHT, TEAM_PLAYER, {510, 310});
    knight.addSpells(std::array{Record::parse(R"({"name": "SelectableEverySecondTime"})")});
    test.game.run(30);
    EXPECT_GT(casts, 0);
}

}  // namespace
}  // namespace ravel
