// Fighters whom a chapter of the tour puts on the field, and takes off it again.
#pragma once

#include "battle/units/GameUnit.h"
#include "levels/UnitTypes.h"
#include "services/constants/BattleRules.h"

namespace ravel::chapters {

using levels::KNIGHT;
using levels::SMALL_ORC;
/// The knights of a tower's third and sixth level.
inline constexpr int KNIGHT_3 = 102, KNIGHT_6 = 105;

inline GameUnit& putKnight(GameEngine& battle, Vec2 place) {
    return *battle.createMan({.type = KNIGHT, .team = TEAM_PLAYER, .position = place});
}

/// An enemy on his way, at that point of a road.
inline GameUnit& putOnRoad(GameEngine& battle, int type, int point, int line = 1) {
    const Path way = battle.way.getWay(line);
    return *battle.createMan(
        {.type = type, .position = way.point(point), .way = way, .currentPoint = point});
}

/// Without corpses.
inline void clearField(GameEngine& battle) {
    for (GameUnit* man : std::vector(battle.manArray())) man->deleteIt();
}

}  // namespace ravel::chapters
