/*
 * Creates a unit for an owner, filling what the request leaves empty from the owner: place, side
 * and road, then statistics and the direction it faces.
 */
#include "battle/commands/Summons.h"

#include "battle/units/GameUnit.h"

namespace ravel {

GameUnit* summonWalker(const GameUnit& owner, const Summoned& what) {
    const Vec2 place = what.position.value_or(owner.position() + Vec2{0, 2});
    Way::Nearest road = owner.battle.way.getClosedWay(place);
    // Replaces the nearest road only if the owner has a road itself; `currentPoint` comes along,
    // so the unit doesn't start again from the beginning.
    if (what.isOnSameRoad && owner.pointToGo) road = {*owner.pointToGo, owner.currentPoint};
    GameUnit* man = owner.battle.createMan({.type = what.type,
                                            .team = what.team.value_or(owner.team),
                                            .position = place,
                                            .way = road.way,
                                            .currentPoint = road.i,
                                            .skinRandomArray = what.skinRandomArray});
    if (!man) return nullptr;
    man->infoData.line = owner.infoData.line;
    man->infoData.num = owner.infoData.num;
    man->rotateUnit(owner.leftOrRight());
    return man;
}

}  // namespace ravel
