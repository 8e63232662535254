// What a level allows and how its waves follow each other. A plain value; data/levels/README.md
// explains the keys.
#pragma once

#include <string>
#include <vector>

#include "services/constants/UnitType.h"

namespace ravel {

struct LevelRules {
    std::vector<std::string> Elements;
    int generateTime = 40;
    bool isSurvival = false;
    bool isShowTimer = false;
    bool notUseHeros = false;
    bool notUseMagics = false;
    std::vector<UnitType> notUsedTowersTypes;
    std::vector<std::string> notUsedCards;
    std::optional<std::vector<std::string>> usedCards;

    /// From the level's wave set: what each wave adds to hit points, and who never gets more.
    double SurvivalManHpUp = 0;
    std::vector<int> bosesArray;

    /// The hit points that a unit is made with during a wave (from 1): in a survival level all grow
    /// but the player's side and the bosses.
    double survivalHp(double maxHp, int type, int team, int wave) const;
    /// Whether a tower card, whose fighters are of that category, must stay out of the deck.
    bool refusesTower(const std::string& card, UnitType category) const;
};

}  // namespace ravel
