#include "skills/ActiveSkill.h"

#include "battle/ai/Actions.h"
#include "battle/towers/Tower.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

ActiveSkill::Rules readRules(const Record& entry, ActiveSkill::Rules rules) {
    rules.reloading = entry.get("reloading", rules.reloading);
    rules.castAnim = entry.get("castAnim", rules.castAnim);
    rules.attackTime = entry.get("attackTime", rules.attackTime);
    rules.sound = entry.get("sound", rules.sound);
    return rules;
}

int firstCount(const ActiveSkill::Rules& rules, Random& random) {
    using enum ActiveSkill::FirstCount;
    if (rules.firstCount == Zero) return 0;
    if (rules.firstCount == Full) return rules.reloading;
    return random.integer(1, (rules.reloading + (rules.firstCount == DrawnRoundedUp ? 1 : 0)) / 2);
}

}  // namespace

ActiveSkill::ActiveSkill(GameUnit& man, const Record& entry, Rules defaults)
    : Spell(man),
      rules(readRules(entry, std::move(defaults))),
      counter(firstCount(rules, man.battle.random)),
      pending(man.battle.scope) {}

void ActiveSkill::changeAnim(std::string_view clip) {
    if (rules.isAfterSwing && isMeleeSwing(clip) && isReady()) isArmed_ = true;
}

bool ActiveSkill::isSelect() {
    if (!rules.isAfterSwing) isArmed_ = isReady() || (rules.isStubborn && isArmed_);
    return isArmed_;
}

bool ActiveSkill::execute() {
    if (std::exchange(isArmed_, false)) start();
    if (!isOver()) return false;
    if (rules.restart == Restart::AtEnd) counter = 0;
    return true;
}

bool ActiveSkill::isReady() {
    // What is still to come needs the target that was chosen for it.
    if (!isReloaded() || effect_.isActive()) return false;
    if (rules.isOfTower && !(man.parentTower && man.parentTower->coolDown == 0)) return false;
    return hasTarget();
}

void ActiveSkill::start() {
    if (rules.restart == Restart::AtStart) counter = 0;
    if (rules.isOfTower) man.parentTower->coolDown = rules.reloading;
    if (rules.castAnim.empty()) {
        clipEnded_ = act([] {});
    } else {
        man.loadSkin(rules.castAnim);
        clipEnded_ = ActWaitEndAnimation(man);
    }
    if (!rules.sound.empty()) channel_ = man.battle.game.sounds.playSound(rules.sound);
    effect_ = pending.after(ticks(rules.attackTime), [this] {
        channel_ = Audio::NONE;  // what has happened is heard to its end
        if (doAttack() && rules.restart == Restart::AtEffect) counter = 0;
    });
    onStart();
}

void ActiveSkill::cancel() {
    if (rules.cancel == Cancel::Nothing) return;
    stopSound();
    if (rules.cancel == Cancel::StopsSound) return;
    pending.clear();
    if (rules.cancel == Cancel::Restarts) counter = 0;
}

void ActiveSkill::remove() {
    if (!rules.isDroppedWithUnit) return;
    stopSound();
    pending.clear();
}

void ActiveSkill::stopSound() {
    man.battle.game.sounds.stopSound(std::exchange(channel_, Audio::NONE));
}

}  // namespace ravel
