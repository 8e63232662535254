/*
 * Takes a fighter away for a blow and puts him back. `vanish` must come first, because it stores
 * the place and the facing that `showDust` and `comeBack` use later. In between, `appear` changes
 * his real position and `hit` may be called several times. Once `stayAway` has cleared the flag,
 * `comeBack` leaves him where he is.
 */
#include "skills/Blink.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/GoreThrows.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {

void Blink::vanish() {
    isAway_ = true;
    home_ = man_.position();
    facing_ = man_.leftOrRight();
    // Comes last, since the dust is drawn at `home_`.
    showDust();
}

void Blink::showDust() const {
    GameEngine& battle = man_.battle;
    battle.effects.createEffect(*battle.mcUnitsContainer, "effNinjaDust", home_ + Vec2{0, 2});
    battle.playSound("sndTp");
}

int Blink::appear(Vec2 place, std::string_view clip) {
    man_.setPosition(place);
    man_.rotateUnit(man_.battle.random.sign());
    man_.loadSkin(ANIM_STAY);  // restarts the clip if it is playing already
    man_.loadSkin(clip);
    man_.battle.playSound("2face_superpunch");
    return man_.mcGuy->numFrames();
}

void Blink::hit(GameUnit& victim, double damage, bool paysTwice) const {
    AddBlood(victim).newR(victim.hartPoint(), -man_.leftOrRight(),
                          man_.battle.visualRandom.offset(-20, 20),
                          {.withStain = true, .height = -victim.data.hartPoint.y});
    // Read before the blow: otherwise a victim that was dead already would count as a new kill and
    // lose its head.
    const bool wasAlive = !victim.isDead;
    man_.setDamage(victim, {.damage = damage});
    const bool hasKilled = wasAlive && isFinished(victim);
    // The victim's death has paid its coins. `bangManHead` pays them again if `isPaid` is false.
    const bool paysOnlyOnce = !paysTwice;
    if (hasKilled) bangManHead(victim, {.isPaid = paysOnlyOnce});
}

void Blink::comeBack() {
    if (!isAway_) return;
    isAway_ = false;
    man_.loadSkin(ANIM_STAY);
    man_.setPosition(home_);
    man_.rotateUnit(facing_);
}

}  // namespace ravel
