// What enemies that strike at whoever stands before them have in common.
#pragma once

#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {

/// Where such a blow comes down, a little farther off than `meleePoint`.
inline Vec2 strikePoint(const GameUnit& man) {
    return man.position() + Vec2{50 * static_cast<float>(man.leftOrRight()), 0};
}

/// The first enemy whose feet are there, if any.
inline GameUnit* findInReach(const GameUnit& man) {
    return findUnit(man.battle,
                    {.centre = strikePoint(man), .radius = 20, .team = man.team, .isHarts = false});
}

}  // namespace ravel
