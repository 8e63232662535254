/*
 * Plays a unit's death and then clears away its model. createDeadMan starts the animation and
 * schedules the rest: fliers and spirits vanish near its end, while others bleed and pass to
 * sinkIntoGround, which removes the model when its tween is done.
 */
#include "battle/commands/CreateDeadMan.h"

#include "battle/commands/AddBlood.h"
#include "battle/units/GameUnit.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr std::array BIG_CREATURES{11, 12, 45, 46, 51, 53, 64, 66, 71, 72, 98};
constexpr std::array SILENT_CREATURES{4, 58, 68, 90, 99};
constexpr std::array SPIDERS{80, 81, 82, 83, 84, 85, 86, 87};

constexpr float SINKING_DEPTH = 20;

void playDeathSound(const GameUnit& man) {
    const auto isAmong = [&](std::span<const int> types) {
        return std::ranges::find(types, man.type.get()) != types.end();
    };
    SoundManager& sounds = man.battle.game.sounds;
    // Silence matters only in the last two branches, so a spirit that flies or is a big creature
    // still makes a sound.
    const bool isSilent = isAmong(SILENT_CREATURES) || man.isSpirit;
    if (man.isFlying) {
        sounds.playSound("deathFly");
    } else if (isAmong(BIG_CREATURES)) {
        sounds.playOneOf("deathBig");
    } else if (!isSilent && isAmong(SPIDERS)) {
        sounds.playSound("sndBrutalDeath");
    } else if (!isSilent) {
        sounds.playOneOf("death");
    }
}

void sinkIntoGround(GameUnit& man) {
    if (man.mcGuy->isRemoved()) return man.removeModel();
    man.mcGuy->pause();
    const int lastFrame = man.mcGuy->numFrames();
    // The sinking starts before the animation has ended, so the last pose is set by hand. Frames
    // count from 1.
    man.mcGuy->setFrame(lastFrame);
    const Ref<Container> aboveGround = man.mcGuyContainer->add<Container>(Vec2{});
    // Cuts off what is more than 20 below the container's origin, so the figure seems to enter the
    // ground as it moves down.
    aboveGround->window = {-1000, SINKING_DEPTH - 800, 1000, SINKING_DEPTH};
    aboveGround->insert(man.mcGuy);
    man.mcGuy->stopTweens();
    const Props sunk{.y = man.mcGuy->y + SINKING_DEPTH, .alpha = 0.1F};
    man.battle.scope.tween(man.mcGuy, ticks(45), sunk, {.delay = 16}).then([&man] {
        man.removeModel();
    });
}

}  // namespace

void createDeadMan(GameUnit& man) {
    if (man.mcGuy->isRemoved()) return;
    man.mcGuy->setSequence(man.anim_death.get());
    man.mcGuy->timeScale = 1;
    man.mcGuy->play();
    playDeathSound(man);

    Scope& scope = man.battle.scope;
    // Counted after setSequence, so it is the death animation's length: 30 frames give 27 ticks.
    const Duration untilItLies = ticks(man.mcGuy->numFrames() - 3);
    if (man.isFlying || man.isSpirit) {
        scope.after(untilItLies, [&man] { man.removeModel(); });
        return;
    }
    scope.after(ticks(20), [&man] {
        if (!man.model->isRemoved()) AddBlood(man).newBot(man.position());
    });
    scope.after(untilItLies, [&man] { sinkIntoGround(man); });
}

}  // namespace ravel
