/*
 * Checks how level definitions turn into battle setups. The fixture writes a small field, wave
 * tables and wave sets as JSON into a temporary folder; `with` adds the levels of one test and
 * reads the folder, and the tests compare the resulting plans or the DataError. The last test
 * builds the shipped levels that have a field and checks their waves and tower spots against the
 * roads.
 */
#include <gmock/gmock.h>

#include "model/levels/LevelDefinitions.h"
#include "model/units/Roster.h"
#include "services/constants/BattleRules.h"
#include "services/constants/UnitType.h"
#include "support/Folders.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

/// Levels that the tests write themselves, on the field "vale" with its two roads.
class OwnLevels : public testing::Test {
protected:
    OwnLevels() {
        write("fields/vale", R"({"groves": [], "roads": [[[0, 0], [10, 0]], [[0, 50], [10, 50]]],
            "spots": [], "marks": [], "grid": [".#"], "decorations": [["fox", 5, 5, 1, 1]]})");
        // Nested by wave, road and group, where a group is a type with its count and type 0 is a
        // pause.
        write("waves/vale", R"({"enemys": [[[[41, 2], [0, 3], [42, 2]], [[41, 2]]],
                                           [[[41, 8]], []]]})");
        // One line of groups, while "vale" has two roads, so a level that combines them must be
        // refused.
        write("waves/oneRoad", R"({"enemys": [[[[41, 1]]]]})");
        // Enemies are given either by the name of a list or by their types; "growing" takes over
        // "plain" and adds its own keys.
        write("waves/sets", R"({
            "lists": {"all": [{"type": 1, "hps": 50, "dps": 5}, {"type": 2, "hps": 90, "dps": 9}]},
            "sets": {
                "SurvivalLevelDefault": {"BossWave": 10, "bosesArray": [], "flyEnemys": "all"},
                "plain": {"SurvivalLastLevelPick": 5, "SurvivalStartHps": 500,
                          "SurvivalNextHpsCoeficient": 1, "melleEnemys": "all",
                          "distEnemys": [3], "supports": [4]},
                "growing": {"from": "plain", "SurvivalManHpUp": 0.1, "bosesArray": [9]}}})");
    }

    void write(const std::string& name, const std::string& text) const {
        EXPECT_FALSE(writeFile(folders.data + "/" + name + ".json", text));
    }

    /// Returns the definitions of "vale" and of the levels in `more`.
    LevelDefinitions with(const std::string& more, std::uint64_t seed = 1) const {
        // `more` follows a comma inside the JSON object, so it must hold at least one entry and
        // end without a comma.
        write("levels/rules", R"({"levels": {"vale": {"Elements": ["Story"], "startMoney": 200,
            "monstersTotal": 20, "generateTime": 25, "notUseHeros": true}, )" +
                                  more + "}}");
        return {folders, seed};
    }

    // Declared before `folders`, whose initializer reads its path.
    TempFolder folder;
    Folders folders{folder.path, folder.path, {}};
};

// Each type is counted on across roads and waves. Type 41 has units 1 and 2 on the first road, 3
// and 4 on the second and 5 to 12 in the next wave, so its groups grow by 0, 1 and 3. Type 42 has
// its own count; in a shared one its first unit would be the third and bring another.
TEST_F(OwnLevels, AModeTakesEverythingFromItsBaseButItsOwnKeysAndTheScripts) {
    const BattleSetup mode =
        with(R"("mode": {"base": "vale", "startMoney": 300, "extra": 3})").planOf("mode");
    EXPECT_EQ(mode.balance.startMoney, 300);
    EXPECT_EQ(mode.balance.monstersTotal, 20);
    EXPECT_EQ(mode.rules.generateTime, 25);
    EXPECT_TRUE(mode.rules.isSurvival);
    EXPECT_THAT(mode.rules.Elements, IsEmpty());
    // Units 3, 6, 9 and 12 of type 41 are followed by an additional one; pauses don't grow.
    EXPECT_EQ(mode.balance.enemys,
              (WaveTable{{{{41, 2}, {0, 3}, {42, 2}}, {{41, 3}}}, {{{41, 11}}, {}}}));
}

// The entry "event" has an empty field and takes the one of the level passed as second argument.
TEST_F(OwnLevels, AnEventTakesTheFieldAndScriptsOfALevelButNoRules) {
    const LevelDefinitions levels = with(R"("event": {"field": ""},
        "bare": {"field": "vale", "map": "FreeMap", "isDecorated": false})");
    const BattleSetup event = levels.eventPlan("event", "vale");
    EXPECT_EQ(event.level, "event");
    EXPECT_THAT(event.rules.Elements, ElementsAre("Story"));
    EXPECT_THAT(event.field.grid, ElementsAre(".#"));
    EXPECT_EQ(event.field.decorations.size(), 1U);
    // Not the 25 of "vale": rules that the event leaves out don't come from the level that lends
    // the field.
    EXPECT_EQ(event.rules.generateTime, 40);
    EXPECT_FALSE(event.rules.notUseHeros);
    // One wave with an empty line for each of the two roads.
    EXPECT_EQ(event.balance.enemys, WaveTable{Wave(2)});

    const Field bare = levels.eventPlan("event", "bare").field;
    EXPECT_THAT(bare.grid, IsEmpty());
    EXPECT_THAT(bare.decorations, IsEmpty());
    // planOf has no second level to take a field from.
    EXPECT_THROW(levels.planOf("event"), DataError);
}

// Waves of a run depend on its seed, those of a tournament on the number passed: 3 gives equal
// waves under seeds 1 and 2, while 5 gives others under the same seed.
TEST_F(OwnLevels, GeneratedWavesStayTheSameInARunAndInATournamentForAllPlayers) {
    const std::string arenas = R"(
        "a": {"base": "vale", "survivalLevelData": "plain", "waveCount": 12},
        "b": {"base": "vale", "survivalLevelData": "plain", "waveCount": 12, "startPauses": true})";
    const LevelDefinitions run = with(arenas, 1);
    const LevelDefinitions otherRun = with(arenas, 2);
    const WaveTable waves = run.planOf("a").balance.enemys;
    // Must stop the test on failure, because waves[1] is read below.
    ASSERT_EQ(waves.size(), 12U);
    EXPECT_EQ(run.planOf("a").balance.enemys, waves);
    EXPECT_NE(otherRun.planOf("a").balance.enemys, waves);
    // Without startPauses no line of the second wave begins with a pause. An empty line has no
    // first group to look at.
    for (const WaveLine& line : waves[1]) EXPECT_TRUE(line.empty() || line[0].type != 0);

    const BattleSetup third = run.tournamentPlan({"a", "b"}, 3);
    EXPECT_EQ(third.level, "b");
    EXPECT_EQ(third.balance.enemys[1][0][0].type, 0);
    EXPECT_EQ(otherRun.tournamentPlan({"a", "b"}, 3).balance.enemys, third.balance.enemys);
    EXPECT_NE(run.tournamentPlan({"a", "b"}, 5).balance.enemys, third.balance.enemys);
}

// Type 9 is in the bosesArray of "growing" and keeps its health. The growth of the others is
// linear: 100 + 100 * 0.1 * 5 = 150, where compounding would give 161.
TEST_F(OwnLevels, OnlyOrdinaryEnemiesOfASurvivalLevelGrow) {
    LevelRules rules =
        with(R"("a": {"base": "vale", "survivalLevelData": "growing", "waveCount": 1})")
            .planOf("a")
            .rules;
    EXPECT_EQ(rules.survivalHp(100, 1, TEAM_ENEMY, 5), 150);
    EXPECT_EQ(rules.survivalHp(100, 9, TEAM_ENEMY, 5), 100);
    EXPECT_EQ(rules.survivalHp(100, 1, TEAM_PLAYER, 5), 100);
    rules.isSurvival = false;
    EXPECT_EQ(rules.survivalHp(100, 1, TEAM_ENEMY, 5), 100);
}

// The first two rules refuse what they list, by type or by name; "usedCards" refuses what it
// doesn't list.
TEST_F(OwnLevels, EachRuleExcludesItsTowers) {
    for (const std::string rule : {R"("notUsedTowersTypes": ["WARRIOR"])",
                                   R"("notUsedCards": ["Ninja"])", R"("usedCards": ["Elf"])"}) {
        const LevelRules rules = with(R"("a": {"base": "vale", )" + rule + "}").planOf("a").rules;
        EXPECT_TRUE(rules.refusesTower("Ninja", UnitType::WARRIOR)) << rule;
        EXPECT_FALSE(rules.refusesTower("Elf", UnitType::ARCHER)) << rule;
    }
}

TEST_F(OwnLevels, AMistakeIsReportedByItsName) {
    // The keys of level "a", each with a part of the message expected for them.
    const std::pair<std::string, const char*> cases[] = {
        {R"("base": "vale", "notUseHeroes": true)", "notUseHeroes"},
        {R"("base": "dale")", "dale"},
        {R"("base": "a")", "a mode itself"},
        {R"("base": "vale", "map": "Maze")", "no such walk grid"},
        {R"("base": "vale", "waveCount": 5)", "waveCount"},
        {R"("base": "vale", "survivalLevelData": "none", "waveCount": 5)", "no such wave set"},
        {R"("base": "vale", "table": "oneRoad")", "for each road"},
        {R"("field": "vale", "monstersTotal": 5)", "monstersTotal"},
    };
    for (const auto& mistake : cases) {
        // Building the definitions is inside the lambda too, so the mistake may be reported there
        // or by planOf.
        EXPECT_THAT([&] { with(R"("a": {)" + mistake.first + "}").planOf("a"); },
                    ThrowsMessage<DataError>(HasSubstr(mistake.second)));
    }
}

// Groups of type 0 are skipped, since a pause is no unit of the roster and its count is no number
// of enemies. A wave may leave a road empty, but not all of them, and over the whole table each
// road needs an enemy.
void checkWaves(const WaveTable& waves, std::size_t roads, const Roster& roster) {
    std::vector<int> sent(roads);
    for (const Wave& wave : waves) {
        // Has to hold before wave[road] is read; a failure leaves the function.
        ASSERT_EQ(wave.size(), roads);
        int enemies = 0;
        for (std::size_t road = 0; road < roads; ++road) {
            for (const auto [type, count] : wave[road]) {
                if (type == 0) continue;
                ASSERT_TRUE(roster.has(type)) << type;
                // A unit that doesn't walk along its road would stay at the entry, and the battle
                // would never end.
                ASSERT_EQ(std::ranges::count(roster.getData(type).statesArray, "MoveLineState"), 1)
                    << type;
                enemies += count;
                sent[road] += count;
            }
        }
        EXPECT_GT(enemies, 0) << "wave " << &wave - waves.data() + 1;
    }
    EXPECT_EQ(std::ranges::count(sent, 0), 0) << "a road is never used";
}

// Measures to the points of the roads, not to the lines between them. Without a point the result
// stays 1e9, which fails the upper bound of the caller.
float distanceToRoads(Vec2 spot, const std::vector<Road>& roads) {
    float nearest = 1e9;
    for (const Road& road : roads) {
        for (const Vec2 point : road) nearest = std::min(nearest, (spot - point).length());
    }
    return nearest;
}

TEST(ShippedLevels, AllBuildWithWavesOnEveryRoadAndSpotsBesideOne) {
    const Folders folders = shippedFolders();
    const Roster roster(folders.data);
    const LevelDefinitions levels(folders, 1);
    for (const auto& [name, level] : levels.all()) {
        // Such an entry can't be planned by itself, as the event above shows.
        if (level.field.empty()) continue;
        SCOPED_TRACE(name);
        const BattleSetup setup = levels.planOf(name);
        // Levels without start money are built, but their waves aren't checked.
        if (level.startMoney) checkWaves(setup.balance.enemys, setup.field.roads.size(), roster);
        EXPECT_GE(setup.field.spots.size(), 4U);
        for (const Vec2 spot : setup.field.spots) {
            // A tower must not stand on the road, but near enough for the shortest range.
            EXPECT_THAT(distanceToRoads(spot, setup.field.roads),
                        testing::AllOf(testing::Gt(50), testing::Lt(150)));
        }
    }
}

}  // namespace
}  // namespace ravel
