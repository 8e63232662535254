/*
 * Marks the unit as frozen and gives it an urgent stun state for the effect's time; undo unfreezes
 * it.
 */
#include "skills/casts/Stun.h"

#include "battle/ai/States.h"
#include "battle/units/GameUnit.h"

namespace ravel {

Stun::Stun(GameUnit& man, const CastData& data) : ShownCast(man, "Stun", data) {
    man.isFreeze.set(this, true);
    man.addUrgentState(StunState(man, time));
}

void Stun::undo() {
    ShownCast::undo();
    man.isFreeze.remove(this);
}

}  // namespace ravel
