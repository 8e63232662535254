// What each card is, read once from data/cards (whose README explains the keys).
#pragma once

#include <map>
#include <string>
#include <vector>

#include "services/GameConstants.h"

namespace ravel {

/// A tower line.
struct DefenderDefinition {
    std::string name;
    UnitType unitType = UnitType::WARRIOR;
    int rarity = 1;
    int gradeType = 1;
    std::vector<int> unitsArray;     ///< the fighter of each tower level
    std::vector<int> costArray;      ///< the price of each tower level
    std::vector<int> maxLevelArray;  ///< the highest tower level of each card level
    int manCount = 1;
};

class CardDefinitions {
public:
    explicit CardDefinitions(const std::string& dataFolder);

    /// Throws if there is no such card.
    const DefenderDefinition& defender(const std::string& name) const;

private:
    std::map<std::string, DefenderDefinition> defenders_;
};

}  // namespace ravel
