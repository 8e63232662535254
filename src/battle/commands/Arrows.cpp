#include "battle/commands/Arrows.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/DamageType.h"

namespace ravel {

void shootArrow(GameUnit& man, const GameUnit& target, std::string_view skin, ArrowHit hit,
                bool isAxe) {
    constexpr int FLIGHT = 25;
    GameEngine& battle = man.battle;
    const int facing = man.leftOrRight();
    const Vec2 aim = target.getNextPosition(FLIGHT) + (target.hartPoint() - target.position());
    const Ref<Sprite> arrow = battle.effects.createAnimation(*battle.mcEffectsContainer, skin,
                                                             man.firePoint(), {.facing = facing});
    if (isAxe)
        battle.scope.tween(arrow, ticks(FLIGHT), {.rotation = 540 * static_cast<float>(facing)});
    upDownMove(battle.scope, arrow, aim, FLIGHT, {.isRotate = !isAxe, .isScale = true, .scale = 1})
        .then([&man, arrow, hit = std::move(hit)] { landArrow(man, arrow, hit); });
}

void landArrow(GameUnit& man, const Ref<Node>& arrow, const ArrowHit& hit) {
    const UnitQuery spot{.centre = arrow->position(), .radius = 26, .team = man.team, .count = 1};
    const bool isHit = bigBumCommand(man.battle, spot, [&](GameUnit& enemy) {
        addBlood(enemy, man, 0.5F);
        if (hit.effect) hit.effect(enemy);
        man.setDamage(enemy, {hit.damage, DamageType::PHYS, SubType::ARROW});
        arrow->removeSelf();
    });
    if (!isHit) createFallObject(man.battle, arrow);
}

}  // namespace ravel
