#include "skills/casts/Stun.h"

#include "battle/ai/States.h"
#include "battle/units/GameUnit.h"
#include "services/SoundManager.h"

namespace ravel {
namespace {

Vec2 aboveHead(const GameUnit& man) {
    return man.data.hartPoint + Vec2{0, -man.data.unitHeight - 25};
}

}  // namespace

Stun::Stun(GameUnit& man, const CastData& data) : Cast(man, data.time.value_or(0)) {
    man.isFreeze.set(this, true);
    man.addEffect("anim/Stun", aboveHead(man));
    man.showEffect("effDrumSpark", aboveHead(man));
    man.battle.game.sounds.playSound("sndButtonClick");
    man.addUrgentState(StunState(man, time));
}

void Stun::undo() {
    man.removeEffect("anim/Stun");
    man.showEffect("effDrumSpark", aboveHead(man));
    man.isFreeze.remove(this);
}

}  // namespace ravel
