#include "model/cards/CardDefinitions.h"

#include "model/units/Roster.h"

namespace ravel {

CardDefinitions::CardDefinitions(const std::string& dataFolder) {
    const Record file = Record::load(dataFolder + "/cards/defender.json");
    for (const auto& [name, record] : file["cards"].members()) {
        defenders_[name] = {.name = name,
                            .unitType = readUnitType(record["unitType"]),
                            .rarity = record.get<int>("rarity"),
                            .gradeType = record.get("gradeType", 1),
                            .unitsArray = record.get<std::vector<int>>("unitsArray"),
                            .costArray = record.get<std::vector<int>>("costArray"),
                            .maxLevelArray = record.get<std::vector<int>>("maxLevelArray"),
                            .manCount = record.get("manCount", 1)};
        record.done();
    }
    file.done();
}

const DefenderDefinition& CardDefinitions::defender(const std::string& name) const {
    const auto found = defenders_.find(name);
    if (found == defenders_.end()) throw DataError("There is no tower card " + name);
    return found->second;
}

}  // namespace ravel
