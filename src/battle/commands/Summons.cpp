#include "battle/commands/Summons.h"

#include "battle/units/GameUnit.h"

namespace ravel {

GameUnit* summonWalker(GameEngine& battle, const Summoned& what) {
    const Way::Nearest road = battle.way.getClosedWay(what.position);
    GameUnit* man = battle.createMan({.type = what.type,
                                      .team = what.team,
                                      .position = what.position,
                                      .way = road.way,
                                      .currentPoint = road.i});
    if (man && what.owner) {
        man->infoData = what.owner->infoData;
        man->rotateUnit(what.owner->leftOrRight());
    }
    return man;
}

}  // namespace ravel
