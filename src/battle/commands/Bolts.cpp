/*
 * Brings lightning down and hurts the units where it lands. throwBolt starts a task that waits,
 * shows the bolt and strikes five ticks later; showBolt and strikeBolt also work on their own.
 */
#include "battle/commands/Bolts.h"

#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"

namespace ravel {
namespace {

// The bolt is copied because the task outlives the call, but its sound names are views, so their
// text must last until the strike.
Task showAndStrike(GameEngine& battle, const GameUnit* target, Vec2 place, Bolt bolt, int delay) {
    co_await ticks(delay);
    showBolt(battle, target ? target->position() : place, bolt);
    co_await ticks(5);
    // Read again because the target may have moved during the five ticks. A flying target is
    // struck at its heart, above the ground.
    if (target) place = target->isFlying ? target->hartPoint() : target->position();
    strikeBolt(battle, place, bolt);
    createFlash(battle, place, {.scale = bolt.flash});
    flashScreen(battle, {.alpha = 0.2F});
}

}  // namespace

void showBolt(GameEngine& battle, Vec2 place, const Bolt& bolt) {
    battle.effects.createEffect(*battle.mcUnitsContainer, "light/LightEffect", place,
                                {.facing = battle.visualRandom.sign()});
    if (!bolt.sound.empty()) battle.playSound(bolt.sound);
}

void strikeBolt(GameEngine& battle, Vec2 place, const Bolt& bolt) {
    const UnitQuery around{.centre = place, .radius = bolt.radius, .team = bolt.team, .count = 100};
    bigBumCommand(battle, around, [&](GameUnit& unit) {
        battle.effects.createEffect(*unit.model, "effEll", unit.hartPoint() - unit.position(),
                                    {.rotation = battle.visualRandom.offset(1, 360)});
        if (!bolt.hitSound.empty()) battle.playSound(bolt.hitSound);
        unit.addCast("StunElectric", {.time = bolt.stun});
        unit.haveDemage({.damage = bolt.damage});
    });
}

void throwBolt(GameEngine& battle, const GameUnit* target, Vec2 place, const Bolt& bolt,
               int delay) {
    battle.scope.start(showAndStrike(battle, target, place, bolt, delay));
}

}  // namespace ravel
