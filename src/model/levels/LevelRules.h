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

    /// From the level's wave set: the share of its hit points that an enemy gains with each wave.
    double SurvivalManHpUp = 0;
    /// From the level's wave set: the types of the bosses. Their hit points don't grow.
    std::vector<int> bosesArray;

    /// Returns the hit points of a unit that is created during a wave (counted from 1). In survival
    /// levels, hit points grow with each wave, except for those of bosses and of the player's
    /// units.
    double survivalHp(double maxHp, int type, int team, int wave) const;
    /// True if the rules forbid this tower card. `category` is the category of the tower's
    /// fighters.
    bool refusesTower(const std::string& card, UnitType category) const;
};

}  // namespace ravel
