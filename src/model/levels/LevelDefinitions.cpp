/*
 * Turns the level data into battle plans. The constructor reads and checks the definitions of all
 * levels, while fields and wave tables are loaded anew for each plan. `planOf`, `tournamentPlan`
 * and `eventPlan` choose the level and the wave seed in different ways. All three end in `build`,
 * which loads the field first, because `wavesOf` needs its number of roads.
 */
#include "model/levels/LevelDefinitions.h"

#include "model/levels/FindBestUnits.h"
#include "model/units/Roster.h"

namespace ravel {
namespace {

using Texts = std::vector<std::string>;

LevelRules readRules(const Record& record, bool isMode) {
    LevelRules rules;
    rules.Elements = record.get<Texts>("Elements", {});
    rules.generateTime = record.get("generateTime", rules.generateTime);
    if (rules.generateTime < 1) record.fail("generateTime is at least 1");
    // In survival levels, waves follow each other without a pause, and enemies get more hit points
    // from wave to wave. Harder modes of a level are survival levels unless the data says
    // otherwise.
    rules.isSurvival = record.get("isSurvival", isMode);
    rules.isShowTimer = record.get("isShowTimer", false);
    rules.notUseHeros = record.get("notUseHeros", false);
    rules.notUseMagics = record.get("notUseMagics", false);
    for (const Record& name : record.get<std::vector<Record>>("notUsedTowersTypes", {})) {
        rules.notUsedTowersTypes.push_back(readUnitType(name));
    }
    rules.notUsedCards = record.get<Texts>("notUsedCards", {});
    rules.usedCards = record.maybe<Texts>("usedCards");
    return rules;
}

void readBalance(LevelDefinition& level, const Record& record, const std::string& name) {
    level.startMoney = record.maybe<int>("startMoney");
    // A level without `startMoney` has no balance of its own, and `build` gives it placeholders.
    // Other balance keys then stay unread, so `readLevel` reports them.
    if (!level.startMoney) return;
    level.monstersTotal = record.get<int>("monstersTotal");
    if (level.monstersTotal < 1) record.fail("it needs a life");
    level.survivalLevelData = record.maybe<std::string>("survivalLevelData");
    if (level.survivalLevelData) {
        level.waveCount = record.get<int>("waveCount");
        if (level.waveCount < 1) record.fail("it needs a wave");
        level.startPauses = record.get("startPauses", false);
    }
    // For a mode, `name` is the name of its base, so both share a wave table unless the data names
    // another.
    level.table = record.get("table", name);
    level.extra = record.get("extra", 0);
}

LevelDefinition readLevel(const Record& levels, const std::string& name) {
    Record record = levels[name];
    const auto base = record.maybe<std::string>("base");
    const bool isMode = base.has_value();
    if (isMode) {
        if (levels[*base].find("base")) record.fail("its base is a mode itself");
        // A mode takes over what it doesn't set itself, except for these two keys: without them,
        // it has no elements and is a survival level.
        const Record inherited = levels[*base].without("Elements").without("isSurvival");
        record = record.without("base").withDefaults(inherited);
    }
    const std::string sourceName = base.value_or(name);
    LevelDefinition level;
    level.field = record.get("field", sourceName);
    if (const auto map = record.find("map")) {
        if (map->as<std::string>() != "FreeMap") map->fail("there is no such walk grid");
        level.isFreeMap = true;
    }
    level.isDecorated = record.get("isDecorated", true);
    level.rules = readRules(record, isMode);
    readBalance(level, record, sourceName);
    record.expectNoMoreKeys();
    return level;
}

WaveTable readWaves(const Record& file, int roads) {
    WaveTable waves;
    for (const Record& lines : file["enemys"].items()) {
        Wave& wave = waves.emplace_back();
        // There is one list per road, with pairs of unit type and count. Type 0 is a pause: [[0,
        // 5], [12, 3]] means a pause as long as 5 enemies, then 3 units of type 12. A road without
        // enemies still needs an empty list.
        for (const Record& groups : lines.items()) {
            WaveLine& line = wave.emplace_back();
            for (const auto& pair : groups.as<std::vector<std::vector<int>>>()) {
                if (pair.size() != 2 || pair[0] < 0 || pair[1] < 0)
                    groups.fail("[unit type, count] is expected");
                line.push_back({.type = pair[0], .count = pair[1]});
            }
        }
        if (std::ssize(wave) != roads) lines.fail("a list for each road is expected");
    }
    if (waves.empty()) file.fail("it has no wave");
    file.expectNoMoreKeys();
    return waves;
}

/// Adds enemies to the waves: one more after every `nth` enemy of the same type.
void addExtras(WaveTable& waves, int nth) {
    std::map<int, int> countedByType;  // enemies since the last one that was added
    for (Wave& wave : waves) {
        for (WaveLine& line : wave) {
            for (WaveGroup& group : line) {
                if (group.isPause()) continue;
                // The count runs on across groups, roads and waves, and added enemies aren't
                // counted. With `nth` 3, a group of 4 becomes 5 and leaves 1; the next group of 5
                // of that type then counts as 6 and becomes 7. `nth` must not be 0.
                const int counted = countedByType[group.type] + group.count;
                group.count += counted / nth;
                countedByType[group.type] = counted % nth;
            }
        }
    }
}

}  // namespace

LevelDefinitions::LevelDefinitions(const Folders& folders, std::uint64_t seed)
    : folders_(folders),
      seed_(seed),
      sets_(readWaveSets(Record::load(folders.data + "/waves/sets.json"))) {
    const Record file = Record::load(folders.data + "/levels/rules.json");
    const Record levels = file["levels"];
    file.expectNoMoreKeys();
    for (const auto& [name, record] : levels.members()) {
        LevelDefinition& level = levels_[name];
        level = readLevel(levels, name);
        if (!level.survivalLevelData) continue;
        const auto set = sets_.find(*level.survivalLevelData);
        if (set == sets_.end()) record.fail("there is no such wave set");
        // Copied into the rules, so that the plan carries them without the wave set. Levels with a
        // fixed table keep the defaults.
        level.rules.SurvivalManHpUp = set->second.SurvivalManHpUp;
        level.rules.bosesArray = set->second.bosesArray;
    }
}

const LevelDefinition& LevelDefinitions::getLevelData(const std::string& level) const {
    if (!has(level)) throw DataError("There is no level " + level);
    return levels_.at(level);
}

const WaveSet& LevelDefinitions::waveSet(const std::string& name) const {
    if (!sets_.contains(name)) throw DataError("There is no wave set " + name);
    return sets_.at(name);
}

BattlePlan LevelDefinitions::planOf(const std::string& level) const {
    // Each level has its own seed, so that its waves don't depend on which battles were played
    // before.
    std::uint64_t seed = seed_;
    // Each letter changes the seed for the next one, so the order of the letters counts too. Plain
    // `char` may be negative on some machines, which would give other seeds for letters outside
    // ASCII.
    for (const unsigned char letter : level) seed = Random(seed + letter).next();
    return build(level, getLevelData(level), seed);
}

BattlePlan LevelDefinitions::tournamentPlan(const Texts& levels, int tournament) const {
    if (levels.empty()) throw DataError("A tournament needs levels");
    // The number picks the level and is also the wave seed, so `seed_` plays no part. With 3
    // levels, tournament 7 gets the second one (7 % 3 = 1). The cast turns a negative number into
    // a large positive one, so the index stays within the list.
    const auto number = static_cast<std::uint32_t>(tournament);
    const std::string& level = levels[number % levels.size()];
    return build(level, getLevelData(level), number);
}

BattlePlan LevelDefinitions::eventPlan(const std::string& container,
                                       const std::string& drawn) const {
    const LevelDefinition& source = getLevelData(drawn);
    // A copy, so the definition of the container stays unchanged. The container keeps its money,
    // waves and other rules, while the ground and the elements come from the drawn level. If the
    // container has a fixed wave table, it therefore needs a list for each road of the drawn
    // field, or `readWaves` fails.
    LevelDefinition level = getLevelData(container);
    level.field = source.field;
    level.isFreeMap = source.isFreeMap;
    level.isDecorated = source.isDecorated;
    level.rules.Elements = source.rules.Elements;
    return build(container, level, seed_);
}

BattlePlan LevelDefinitions::build(const std::string& name, const LevelDefinition& level,
                                   std::uint64_t waveSeed) const {
    if (level.field.empty()) throw DataError("The level " + name + " has no field");
    BattlePlan plan;
    plan.node = name;
    plan.level = name;
    plan.field = Field::load(folders_.assets, level.field);
    // With an empty grid, units can walk everywhere.
    if (level.isFreeMap) plan.field.grid.clear();
    if (!level.isDecorated) plan.field.decorations.clear();
    plan.rules = level.rules;
    const int roads = static_cast<int>(plan.field.roads.size());
    if (level.startMoney) {
        plan.balance = {.startMoney = *level.startMoney,
                        .monstersTotal = level.monstersTotal,
                        .enemys = wavesOf(level, roads, waveSeed)};
    } else {
        // These values are only placeholders: the window that starts the level replaces them.
        const Wave emptyWave(roads);
        plan.balance = {.monstersTotal = 1, .enemys = {emptyWave}};
    }
    return plan;
}

WaveTable LevelDefinitions::wavesOf(const LevelDefinition& level, int roads,
                                    std::uint64_t seed) const {
    WaveTable waves;
    if (level.survivalLevelData) {
        Random random(seed);
        waves = FindBestUnits::getLevelEnemys(waveSet(*level.survivalLevelData),
                                              {.lines = roads, .waves = level.waveCount}, random);
        // Switching off `isStaggered` instead would skip random draws, and so change the rest of
        // the waves.
        if (!level.startPauses) waves = FindBestUnits::removeStartPauses(std::move(waves));
    } else {
        waves = readWaves(Record::load(folders_.data + "/waves/" + level.table + ".json"), roads);
    }
    if (level.extra > 0) addExtras(waves, level.extra);
    return waves;
}

}  // namespace ravel
