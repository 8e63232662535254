// Adds units to a battle's field for chapters of the tour, and removes them again.
#pragma once

#include "battle/units/GameUnit.h"
#include "levels/UnitTypes.h"
#include "services/constants/BattleRules.h"

namespace ravel::chapters {

using levels::KNIGHT;
using levels::SMALL_ORC;
/// Unit types of the knights that a tower of level 3 and of level 6 sends out.
inline constexpr int KNIGHT_3 = 102, KNIGHT_6 = 105;

inline GameUnit& putKnight(GameEngine& battle, Vec2 place) {
    return *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = place});
}

/// Adds an enemy who walks along a road, starting at the given point of it.
inline GameUnit& putOnRoad(GameEngine& battle, int type, int point, int line = 1) {
    const Path way = battle.way.getWay(line);
    return *battle.createMan(
        {.type = type, .position = way.point(point), .way = way, .currentPoint = point});
}

/// Removes all units without leaving corpses.
inline void clearField(GameEngine& battle) {
    for (GameUnit* man : std::vector(battle.manArray())) man->deleteIt();
}

}  // namespace ravel::chapters
