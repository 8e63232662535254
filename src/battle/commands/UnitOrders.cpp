/*
 * Frees the unit from its target first, then queues the walk as an urgent state.
 */
#include "battle/commands/UnitOrders.h"

#include "battle/ai/States.h"
#include "battle/units/GameUnit.h"

namespace ravel {

void moveCommand(GameUnit& man, Vec2 point, Walk how, bool isClear) {
    man.freeFromTarget();
    man.addUrgentState(MoveHeroState(man, point, how), isClear);
}

}  // namespace ravel
