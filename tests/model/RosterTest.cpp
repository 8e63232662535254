#include <gmock/gmock.h>

#include "model/SplitSetter.h"
#include "model/units/Roster.h"
#include "services/constants/Clips.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

TEST(Roster, GivesAFighterTheGradesOfItsLevelInTheOrderOfTheSkills) {
    const Roster roster(shippedFolders().data);
    EXPECT_TRUE(roster.getData(140).spells.empty());
    const std::vector<Record>& spells = roster.getData(144).spells;
    ASSERT_EQ(spells.size(), 2U);
    EXPECT_EQ(spells[0].get<std::string>("name"), "ElfTowerSpell");
    EXPECT_EQ(spells[0].get<int>("stars"), 2);
    EXPECT_EQ(spells[0].get<int>("reloading"), 450);
    spells[0].done();
    EXPECT_EQ(spells[1].get<double>("chance"), 0.15);
}

/// The clips that a unit's states play; true for those with a blow or shot in them.
std::map<std::string_view, bool> clipsOf(const UnitDefinition& unit) {
    std::map<std::string_view, bool> clips{{ANIM_STAY, false}, {ANIM_DEATH, false}};
    for (const std::string& state : unit.statesArray) {
        if (state.starts_with("Move")) clips[ANIM_RUN] = false;
        if (state.ends_with("WState")) clips[ANIM_WAIT] = false;
        if (state == "AttackState" || state == "AttackHeroState") clips[ANIM_ATTACK1] = true;
        if (state == "AttackHeroState") clips["meleeHand"] = true;
        if (state.find("DistAttack") != std::string::npos) clips[ANIM_ATTACK2] = true;
    }
    return clips;
}

TEST(Roster, EveryFigureHasTheClipsOfItsStatesAndStrikesBeforeTheyEnd) {
    TestGame game;
    for (const auto& [type, unit] : game.roster.all()) {
        if (type == 6) continue;  // nobody fields this bird, and it shoots without a clip
        const auto& drawn = game.animations.getUnitData(unit.skin).clips;
        for (const auto& [clip, isAttack] : clipsOf(unit)) {
            SCOPED_TRACE(testing::Message() << type << " " << unit.skin << " " << clip);
            EXPECT_TRUE(clip != ANIM_ATTACK2 || unit.distAttackCommand);
            const auto found = drawn.find(clip);
            EXPECT_TRUE(found != drawn.end());
            if (found == drawn.end() || !isAttack) continue;
            for (const auto& range : found->second) {
                EXPECT_GT(range.last - range.first + 1, unit.timeToAttack);
            }
        }
    }
}

TEST(SplitSetter, ChangesWhatTheStoredVariantsSayAndOnlyOnce) {
    const std::string gems = "com.tavrune.1gems";
    const std::string tower = "com.tavrune.tu1_elf";
    const SplitSetter::Variants::value_type slow{"SLOW_TEST1", "SLOW_ON"};
    const SplitSetter::Variants::value_type price{"PRICE_TEST_1", "TEST_B"};
    const struct {
        SplitSetter::Variants stored;
        double orcHp = 50, orcSpeed = 1.5;
        bool isAutoFight = false;
        const char *gemsSuffix = "", *towerSuffix = "";
    } cases[] = {
        {.stored = {slow, {"AUTOFIGHT_TEST1", "AUTOFIGHT_OFF"}}},
        {.stored = {}, .orcHp = 33, .orcSpeed = 3},
        {.stored = {slow, {"AUTOFIGHT_TEST1", "AUTOFIGHT_ON"}}, .isAutoFight = true},
        {.stored = {slow, price}, .gemsSuffix = "_price"},
        {.stored = {slow, price, {"CHEAP_TEST", "CHEAP_YES"}},
         .gemsSuffix = "_split",
         .towerSuffix = "_split"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.stored));
        TestGame game;
        game.splitTests.apply(c.stored);
        game.splitTests.apply({{"CHEAP_TEST", "CHEAP_YES"}});
        EXPECT_EQ(game.roster.getData(41).maxHp, c.orcHp);
        EXPECT_EQ(game.roster.getData(41).speed, c.orcSpeed);
        EXPECT_EQ(game.roster.getData(42).spells.size(), 1U);
        EXPECT_EQ(game.roster.isAutoFight(), c.isAutoFight);
        EXPECT_EQ(game.roster.getData(1001).melee == 350, c.isAutoFight);
        EXPECT_EQ(game.roster.getData(1004).statesArray[2] == "MoveDistHeroState", c.isAutoFight);
        EXPECT_EQ(game.splitTests.productId(gems), gems + c.gemsSuffix);
        EXPECT_EQ(game.splitTests.productId(tower), tower + c.towerSuffix);
    }
}

}  // namespace
}  // namespace ravel
