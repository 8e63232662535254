// Helpers for enemies that strike at somebody in front of them.
#pragma once

#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {

/// Where the blow lands: a little farther away than `meleePoint`.
inline Vec2 strikePoint(const GameUnit& man) {
    return man.position() + Vec2{50 * static_cast<float>(man.leftOrRight()), 0};
}

/// The first of the unit's enemies whose feet are near that point; null if there is none.
inline GameUnit* findInReach(const GameUnit& man) {
    return findUnit(man.battle,
                    {.centre = strikePoint(man), .radius = 20, .team = man.team, .isHarts = false});
}

}  // namespace ravel
