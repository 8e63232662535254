#include "model/levels/LevelRules.h"

#include <algorithm>

#include "services/constants/BattleRules.h"

namespace ravel {

double LevelRules::survivalHp(double maxHp, int type, int team, int wave) const {
    if (!isSurvival || team == TEAM_PLAYER || std::ranges::count(bosesArray, type) > 0)
        return maxHp;
    return maxHp + maxHp * SurvivalManHpUp * wave;
}

bool LevelRules::refusesTower(const std::string& card, UnitType category) const {
    return std::ranges::count(notUsedTowersTypes, category) > 0 ||
           std::ranges::count(notUsedCards, card) > 0 ||
           (usedCards && std::ranges::count(*usedCards, card) == 0);
}

}  // namespace ravel
