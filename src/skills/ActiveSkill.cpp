/*
 * Runs a cast from selection to effect. `isSelect` or, for skills cast after a swing, `changeAnim`
 * notes the wish to cast; the first `execute` then starts the clip, the sound and the delayed
 * effect, and later calls only wait for the end. The effect waits in `pending`, so clearing that
 * scope drops it, while `counter` decides when the next cast may come.
 */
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
    using First = ActiveSkill::FirstCount;
    if (rules.firstCount == First::Zero) return 0;
    if (rules.firstCount == First::Reloaded) return rules.reloading;
    const int rounding = rules.firstCount == First::RandomRoundedUp ? 1 : 0;
    const int halfReload = (rules.reloading + rounding) / 2;
    // With a reload time of 5, the upper limit is 2, or 3 if rounded up.
    return random.integer(1, halfReload);
}

}  // namespace

// `counter` is computed from `rules`, so `rules` must stay declared before it.
ActiveSkill::ActiveSkill(GameUnit& man, const Record& entry, Rules defaults)
    : Spell(man),
      rules(readRules(entry, std::move(defaults))),
      counter(firstCount(rules, man.battle.random)),
      pending(man.battle.scope) {}

void ActiveSkill::changeAnim(std::string_view clip) {
    if (rules.isAfterSwing && isMeleeSwing(clip) && isReady()) wantsToCast_ = true;
}

bool ActiveSkill::isSelect() {
    if (rules.isAfterSwing) return wantsToCast_;  // decided in `changeAnim`
    const bool isStillWanted = rules.isStubborn && wantsToCast_;
    // `isReady` runs even if the cast is already wanted, so `hasTarget` may still choose again.
    wantsToCast_ = isReady() || isStillWanted;
    return wantsToCast_;
}

bool ActiveSkill::execute() {
    if (wantsToCast_) {
        wantsToCast_ = false;
        start();
    }
    if (!isOver()) return false;
    if (rules.restart == Restart::AtEnd) counter = 0;
    return true;
}

bool ActiveSkill::isReady() {
    if (!isReloaded()) return false;
    // An effect that is still to come needs its target, which `hasTarget` would replace.
    if (effect_.isActive()) return false;
    const bool isTowerReady = man.parentTower && man.parentTower->coolDown == 0;
    // A tower's skill has two waits: the unit's own counter and the tower's `coolDown`, which
    // `start` sets.
    if (rules.isOfTower && !isTowerReady) return false;
    return hasTarget();
}

void ActiveSkill::start() {
    if (rules.restart == Restart::AtStart) counter = 0;
    if (rules.isOfTower) man.parentTower->coolDown = rules.reloading;
    if (rules.castAnim.empty()) {
        isClipOver_ = act([] {});
    } else {
        man.loadSkin(rules.castAnim);
        isClipOver_ = ActWaitEndAnimation(man);
    }
    if (!rules.sound.empty()) channel_ = man.battle.game.sounds.playSound(rules.sound);
    effect_ = pending.after(ticks(rules.attackTime), [this] {
        channel_ = Audio::NONE;  // from now on, nothing cuts the sound short
        const bool hasWorked = doAttack();
        if (hasWorked && rules.restart == Restart::AtEffect) counter = 0;
    });
    onStart();
}

void ActiveSkill::cancel() {
    if (rules.cancel == Cancel::Nothing) return;
    stopSound();
    if (rules.cancel == Cancel::StopsSound) return;
    pending.clear();
    // Otherwise the counter stays: under `Restart::AtEffect` it wasn't reset yet, so the skill
    // remains reloaded.
    if (rules.cancel == Cancel::Restarts) counter = 0;
}

void ActiveSkill::remove() {
    if (!rules.isDroppedWithUnit) return;
    stopSound();
    pending.clear();
}

void ActiveSkill::stopSound() {
    man.battle.game.sounds.stopSound(channel_);
    // Forgets the channel, so that a later call doesn't stop it again.
    channel_ = Audio::NONE;
}

}  // namespace ravel
