/*
 * Puts a team, a bot flag and an AI on a unit as layers keyed by this object, and takes the same
 * layers off when the effect ends, unless the unit is to die. The constructor and `remove` both
 * finish with `stopFights`, which needs the changed team to be in place already. When the time is
 * over, the countdown calls `remove` and then the callback.
 */
#include "battle/ai/TameEnemy.h"

#include "battle/ai/States.h"
#include "battle/units/GameUnit.h"

namespace ravel {

TameEnemy::TameEnemy(GameUnit& man, Taming how)
    : man_(man), how_(std::move(how)), countdown_(man.battle.scope) {
    const std::string states[]{"AttackState", "MoveToMelleState", "FindMelleTargetState"};
    const int team = how_.team ? *how_.team : man.battle.random.integer(1000, 2000);
    man.team.set(this, team);
    man.isBot.set(this, !how_.isCanMove);
    man.unitAiManager.set(this, std::make_shared<AIManager>(makeStates(man, states)));
    man.addEffect(how_.effect, aboveHead());
    stopFights();
    if (how_.time) addTime(*how_.time);
}

void TameEnemy::addTime(int time) {
    countdown_.clear();
    countdown_.after(ticks(time), [this] {
        const Callback callBack = how_.callBack;  // a copy: it may delete this object
        remove();
        if (callBack) callBack();
    });
}

void TameEnemy::remove() {
    if (countdown_.isEnded()) return;
    // Ended before anything else, so that a nested or later call returns above, for example one
    // caused by `death`.
    countdown_.end();
    if (how_.isKill) return man_.death();
    man_.team.remove(this);
    man_.isBot.remove(this);
    man_.unitAiManager.remove(this);
    man_.removeEffect(how_.effect);
    stopFights();
}

Vec2 TameEnemy::aboveHead() const { return {0, man_.data.hartPoint.y - man_.data.unitHeight - 10}; }

void TameEnemy::stopFights() {
    // Fights must be ended here, because units don't check the team of a target that they already
    // have.
    man_.freeFromTarget();
    const std::vector<GameUnit*>& everybody = man_.battle.manArray();
    for (std::size_t i = 0, count = everybody.size(); i < count; ++i) {
        GameUnit& other = *everybody[i];
        // The team is already the changed one, so these are the unit's new comrades, who must let
        // go of it.
        const bool isFriend = other.team == man_.team.get();
        if (isFriend && other.currentTarget == &man_) other.freeFromTarget();
    }
    man_.showEffect("effNinjaBang", aboveHead());
    man_.addUrgentState(StunState(man_, 2));
}

}  // namespace ravel
