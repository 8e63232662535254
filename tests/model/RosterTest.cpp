/*
 * Checks how unit data is put together and changed. A small roster written to a temporary folder
 * shows how skills are graded by level, while the shipped roster is compared with the shipped
 * animations, so that a data change that breaks a fight is noticed here. The split tests then
 * apply stored variants to a new game and look at the units and product names that result.
 */
#include <gmock/gmock.h>

#include "model/SplitSetter.h"
#include "model/units/Roster.h"
#include "services/constants/Clips.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// Man5 meets each case of grading. Throw has a grade that starts exactly at level 5 between a
// lower and a higher one, Shout has a grade with its own reloading, and Sing starts at level 6,
// too late for it. Man1 is below all grades.
constexpr const char* LINE = R"({
  "common": {"skin": "Doll", "maxHp": 1, "armor": 0, "damage": 1, "speed": 1, "timeToAttack": 1,
    "reloading": 1, "isFlying": false, "isHaveSecondAttack": false,
    "hartPoint": [0, 0], "firePoint": [0, 0]},
  "units": {"Man1": {"level": 1}, "Man5": {"level": 5}},
  "skills": [
    {"name": "Throw", "reloading": 450, "grades": [{"from": 4, "stars": 1}, {"from": 5, "stars": 2}, {"from": 6, "stars": 3}]},
    {"name": "Shout", "reloading": 60, "grades": [{"from": 2, "stars": 1}, {"from": 3, "stars": 2, "reloading": 30}]},
    {"name": "Sing", "grades": [{"from": 6, "stars": 1}]}]})";

TEST(Roster, GivesAFighterTheGradesOfItsLevelInTheOrderOfTheSkills) {
    const TempFolder data;
    // The roster needs these three files, even if a file has nothing to say. writeFile returns
    // something true on failure, hence ASSERT_FALSE.
    for (const auto& [file, text] :
         {std::pair{"states", "{}"},
          {"groups", R"({"BOSS_UNITS": [], "SPECIAL_UNITS": [], "GREEN_BLOOD": []})"},
          {"line", LINE}})
        ASSERT_FALSE(writeFile(data.path + "/units/" + file + ".json", text));
    const Roster roster(data.path);
    EXPECT_TRUE(roster.getData(1).spells.empty());
    const std::vector<Record>& spells = roster.getData(5).spells;
    ASSERT_EQ(spells.size(), 2U);
    EXPECT_EQ(spells[0].get<std::string>("name"), "Throw");
    // At level 5 the grades from 4 and from 5 both fit, and the highest one that fits wins: 2
    // stars.
    EXPECT_EQ(spells[0].get<int>("stars"), 2);
    EXPECT_EQ(spells[0].get<int>("reloading"), 450);
    // Name, stars and reloading have been read above, so no other key, such as the grade's from,
    // may have been passed on.
    spells[0].expectNoMoreKeys();
    EXPECT_EQ(spells[1].get<int>("reloading"), 30) << "a grade's own number counts";
}

/// Returns the clips that a unit's states play. The value is true if the unit attacks in that clip.
std::map<std::string_view, bool> clipsOf(const UnitDefinition& unit) {
    // The keys are views, so only literals and constants may be put in, not names built here.
    // Standing and dying are needed by each unit, whatever its states.
    std::map<std::string_view, bool> clips{{ANIM_STAY, false}, {ANIM_DEATH, false}};
    for (const std::string& state : unit.statesArray) {
        if (state.starts_with("Move")) clips[ANIM_RUN] = false;
        if (state.ends_with("WState")) clips[ANIM_WAIT] = false;
        if (state == "AttackState" || state == "AttackHeroState") clips[ANIM_ATTACK1] = true;
        // A state that fights heroes uses two clips, so both must be long enough for the blow.
        if (state == "AttackHeroState") clips["meleeHand"] = true;
        if (state.find("DistAttack") != std::string::npos) clips[ANIM_ATTACK2] = true;
    }
    return clips;
}

TEST(Roster, EveryFigureHasTheClipsOfItsStatesAndStrikesBeforeTheyEnd) {
    TestGame game;
    for (const auto& [type, unit] : game.roster.all()) {
        if (type == 6) continue;  // this bird is never used, and shoots without a clip
        const auto& drawn = game.animations.getUnitData(unit.skin).clips;
        // A clip that is missing fails the test without ending it, so the loop has to leave before
        // it uses the end iterator. Clips without an attack need only exist.
        for (const auto& [clip, isAttack] : clipsOf(unit)) {
            SCOPED_TRACE(testing::Message() << type << " " << unit.skin << " " << clip);
            EXPECT_TRUE(clip != ANIM_ATTACK2 || unit.distAttackCommand);
            const auto found = drawn.find(clip);
            EXPECT_TRUE(found != drawn.end());
            if (found == drawn.end() || !isAttack) continue;
            for (const auto& range : found->second) {
                // Both ends belong to the range: frames 10 to 19 are 10 frames, so the blow must
                // come at 9 or earlier. Otherwise the clip would be over before the unit strikes.
                EXPECT_GT(range.last - range.first + 1, unit.timeToAttack);
            }
        }
    }
}

TEST(SplitSetter, AppliesTheStoredVariantsAndOnlyOnce) {
    const std::string data = shippedFolders().data;
    // The expected numbers come from the shipped files, so a new balance doesn't break the test.
    // The first split test holds the quick orc, the second the longer range.
    const Record slowOrc = Record::load(data + "/units/orcs.json")["units"]["Man41"];
    const std::vector<Record> tests = Record::load(data + "/units/splitTests.json").items();
    const Record quickOrc = tests[0]["units"]["Man41"];
    const auto longRange = tests[1]["units"]["Man1001"].get<int>("melee");
    const std::string gems = "com.tavrune.1gems";
    const std::string tower = "com.tavrune.tu1_elf";
    const SplitSetter::Variants::value_type slow{"SLOW_TEST1", "SLOW_ON"};
    const SplitSetter::Variants::value_type price{"PRICE_TEST_1", "TEST_B"};
    // Each row names only what differs from the slow orc, no automatic fight and plain product
    // names. With nothing stored the orc is quick, so SLOW_ON has to be stored to keep it slow.
    // Where both price tests are stored, CHEAP_YES wins: the gems get _split and not _price, and
    // the tower changes too.
    const struct {
        SplitSetter::Variants stored;
        bool isQuick = false, isAutoFight = false;
        const char *gemsSuffix = "", *towerSuffix = "";
    } cases[] = {
        {.stored = {slow, {"AUTOFIGHT_TEST1", "AUTOFIGHT_OFF"}}},
        {.stored = {}, .isQuick = true},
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
        // A second call must do nothing. If it counted, the rows without CHEAP_TEST would get
        // product names that end in _split.
        game.splitTests.apply({{"CHEAP_TEST", "CHEAP_YES"}});
        const Record& orc = c.isQuick ? quickOrc : slowOrc;
        EXPECT_EQ(game.roster.getData(41).maxHp, orc.get<double>("maxHp"));
        EXPECT_EQ(game.roster.getData(41).speed, orc.get<double>("speed"));
        EXPECT_EQ(game.roster.getData(42).spells.size(), 1U);
        EXPECT_EQ(game.roster.isAutoFight(), c.isAutoFight);
        // Compares two truths, so the range and the state must change with the automatic fight and
        // must stay as they were without it.
        EXPECT_EQ(game.roster.getData(1001).melee == longRange, c.isAutoFight);
        EXPECT_EQ(game.roster.getData(1004).statesArray[2] == "MoveDistHeroState", c.isAutoFight);
        EXPECT_EQ(game.splitTests.productId(gems), gems + c.gemsSuffix);
        EXPECT_EQ(game.splitTests.productId(tower), tower + c.towerSuffix);
    }
}

}  // namespace
}  // namespace ravel
