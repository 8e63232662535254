#include "battle/commands/CreateDeadMan.h"

#include "battle/units/GameUnit.h"
#include "services/SoundManager.h"

namespace ravel {
namespace {

Task lieDown(GameUnit& man) {
    const Ref<BoneSprite> figure = man.mcGuy;
    figure->setSequence(man.anim_death.get());
    figure->play();
    co_await ticks(figure->numFrames() - 3);
    figure->pause();
    figure->setFrame(figure->numFrames());
    co_await man.battle.scope.tween(man.model, ticks(30), {.alpha = 0}, {.delay = 30});
    man.removeModel();
}

}  // namespace

void createDeadMan(GameUnit& man) {
    man.battle.game.sounds.playSound(man.isFlying ? "deathFly" : "death");
    man.battle.scope.start(lieDown(man));
}

}  // namespace ravel
