// What a level allows, and how its waves follow each other. data/levels/README.md explains the
// keys.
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

    /// Both are from the level's wave set: the share of hit points that each wave adds, and the
    /// bosses, whose hit points stay the same.
    double SurvivalManHpUp = 0;
    std::vector<int> bosesArray;

    /// Returns the hit points of a unit that is created during a wave (counted from 1). In survival
    /// levels they grow with each wave, except for the player's units and bosses.
    double survivalHp(double maxHp, int type, int team, int wave) const;
    /// True if the rules forbid this tower card. `category` is that of its fighters.
    bool refusesTower(const std::string& card, UnitType category) const;
};

}  // namespace ravel
