#include "model/levels/LevelDefinitions.h"

#include "model/units/Roster.h"

namespace ravel {
namespace {

using Texts = std::vector<std::string>;

LevelRules readRules(const Record& record) {
    LevelRules rules;
    rules.Elements = record.get<Texts>("Elements", {});
    rules.generateTime = record.get("generateTime", rules.generateTime);
    rules.isSurvival = record.get("isSurvival", false);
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

std::vector<Wave> readWaves(const Record& file, std::size_t roads) {
    std::vector<Wave> waves;
    for (const Record& lines : file["enemys"].items()) {
        Wave& wave = waves.emplace_back();
        for (const Record& groups : lines.items()) {
            WaveLine& line = wave.emplace_back();
            for (const auto& pair : groups.as<std::vector<std::vector<int>>>()) {
                if (pair.size() != 2) groups.fail("[unit type, count] is expected");
                line.push_back({pair[0], pair[1]});
            }
        }
        wave.resize(roads);
    }
    if (waves.empty()) file.fail("it has no wave");
    file.done();
    return waves;
}

}  // namespace

LevelDefinitions::LevelDefinitions(const Folders& folders) : folders_(folders) {
    for (auto& [name, record] :
         Record::load(folders.data + "/levels/rules.json")["levels"].members()) {
        levels_.emplace(name, std::move(record));
    }
}

BattleSetup LevelDefinitions::setupOf(const std::string& level) const {
    if (!has(level)) throw DataError("There is no level " + level);
    const Record& record = levels_.at(level);
    BattleSetup setup;
    setup.node = setup.level = level;
    setup.field = Field::load(folders_.assets, record.get("field", level));
    setup.rules = readRules(record);
    const Record table =
        Record::load(folders_.data + "/waves/" + record.get("table", level) + ".json");
    setup.balance = {record.get<int>("startMoney"), record.get<int>("monstersTotal"),
                     readWaves(table, setup.field.roads.size())};
    record.done();
    return setup;
}

}  // namespace ravel
