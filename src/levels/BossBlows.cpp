#include "levels/BossBlows.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/DamageType.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {

Token markDanger(GameEngine& battle, Vec2 place, float scale) {
    const auto mark =
        battle.effects.createAnimation(*battle.mcBackContainer, "anim/Danger", place, {scale});
    battle.scope.tweenFrom(mark, ticks(30), {.scale = 3, .alpha = 0.1F});
    return {mark.get(), [mark](void*) { mark->removeSelf(); }};
}

void burst(GameEngine& battle, Vec2 place, float radius, double damage) {
    const UnitQuery near{
        .centre = place, .radius = radius, .team = UnitQuery::EVERYBODY, .count = 100};
    bigBumCommand(battle, near, [damage](GameUnit& man) {
        man.haveDemage({.damage = damage, .damageType = DamageType::MAGIC});
    });
    battle.effects.createEffect(*battle.mcEffectsContainer, "effBangOB", place,
                                {.facing = battle.looks.sign()});
    battle.game.sounds.playSound("sndBarrelExplosion");
}

bool crush(GameEngine& battle, Vec2 place) {
    const UnitQuery under{.centre = place,
                          .radius = 25,
                          .team = UnitQuery::EVERYBODY,
                          .isHarts = false,
                          .count = 100};
    return bigBumCommand(battle, under, [](GameUnit& man) {
        AddBlood(man).squash(man.position());
        man.deleteIt();
    });
}

}  // namespace ravel::levels
