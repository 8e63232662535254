// What enemies that strike at whoever stands before them have in common.
#pragma once

#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"

namespace ravel {

/// The first enemy whose feet are where a blow of `man` comes down, if any.
inline GameUnit* findInReach(const GameUnit& man) {
    const Vec2 ahead{50 * static_cast<float>(man.leftOrRight()), 0};
    return findUnit(
        man.battle,
        {.centre = man.position() + ahead, .radius = 20, .team = man.team, .isHarts = false});
}

}  // namespace ravel
