/*
 * Counts updates and acts on every sixth one: it looks for enemies in range, lets the subclass
 * decide about spinning, swaps the running clip to match, and then hurts those found. The subclass
 * is asked before the check of the current clip, so it also hears about enemies while the unit
 * stands still. Damage needs one of the two running clips.
 */
#include "skills/enemies/Whirl.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/UnitQueries.h"
#include "services/constants/Clips.h"
#include "services/constants/DamageType.h"

namespace ravel {
namespace {

// Belongs together with the next constant: 6 ticks times 5 hits assume 30 updates a second.
constexpr int TICKS_PER_HIT = 6;
constexpr double HITS_PER_SECOND = 5;

}  // namespace

// Rounding is done per hit: 12 a second gives 2.4, so each hit does 2.
Whirl::Whirl(GameUnit& man, float range, int perDamage)
    : Spell(man), range_(range), damage_(roundHalfUp(perDamage / HITS_PER_SECOND)) {}

void Whirl::update() {
    if (++counter_ % TICKS_PER_HIT != 0) return;
    const std::vector<GameUnit*> near = findUnits(man.battle, {.centre = man.position(),
                                                               .radius = range_,
                                                               .team = man.team,
                                                               .isHarts = false,
                                                               .count = 100});
    const bool isSpinning = man.currentAnim == ANIM_RUN_FAST;
    const bool shouldSpin = decideToSpin(!near.empty());
    if (!isSpinning && man.currentAnim != ANIM_RUN) return;
    // An enemy that has been turned into a sheep has no clip for spinning.
    if (shouldSpin != isSpinning && man.mcGuy->hasClip(ANIM_RUN_FAST)) setSpinning(shouldSpin);
    for (GameUnit* unit : near) {
        addBlood(*unit, man, 0.5F);
        man.setDamage(*unit, {.damage = damage_, .damageType = DamageType::PHYS});
    }
    if (!near.empty()) man.battle.playSound("twister_turtle");
}

void Whirl::setSpinning(bool isSpinning) {
    if (isSpinning) {
        // Entered under this spell as the key, which `remove` needs to take it back.
        man.anim_run.set(this, std::string(ANIM_RUN_FAST));
    } else {
        man.anim_run.remove(this);
    }
}

}  // namespace ravel
