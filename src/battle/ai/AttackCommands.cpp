#include "battle/ai/AttackCommands.h"

#include "battle/units/GameUnit.h"

namespace ravel {

void AtMelle(GameUnit& man) {
    GameUnit* target = man.currentTarget;
    if (!target) return;
    GameEngine& battle = man.battle;
    const std::string splash =
        battle.game.roster.hasGreenBlood(target->unitType) ? "blood/g" : "blood/r";
    battle.effects.createEffect(*battle.mcEffectsContainer,
                                splash + std::to_string(battle.random.integer(1, 7)),
                                target->hartPoint(), {.scale = 0.6F, .facing = man.leftOrRight()});
    man.setDamage(*target);
}

}  // namespace ravel
