/*
 * Computes survival hit points and decides whether a tower card is refused, using nothing but the
 * fields of `LevelRules`.
 */
#include "model/levels/LevelRules.h"

#include <algorithm>

#include "services/constants/BattleRules.h"

namespace ravel {

double LevelRules::survivalHp(double maxHp, int type, int team, int wave) const {
    const bool isBoss = std::ranges::count(bosesArray, type) > 0;
    if (!isSurvival || team == TEAM_PLAYER || isBoss) return maxHp;
    // The growth is linear, not compound: 100 hit points with a share of 0.1 become 130 in wave 3.
    return maxHp + maxHp * SurvivalManHpUp * wave;
}

bool LevelRules::refusesTower(const std::string& card, UnitType category) const {
    const bool isCategoryForbidden = std::ranges::count(notUsedTowersTypes, category) > 0;
    const bool isCardForbidden = std::ranges::count(notUsedCards, card) > 0;
    // Without `usedCards` no card is left out, but an empty list leaves out every card.
    const bool isLeftOut = usedCards && std::ranges::count(*usedCards, card) == 0;
    return isCategoryForbidden || isCardForbidden || isLeftOut;
}

}  // namespace ravel
