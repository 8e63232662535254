/*
 * Flies a projectile to where its target should be and settles the hit when it lands. shootArrow
 * fixes the aim at launch and passes the sprite to landArrow after the flight; landArrow looks
 * around the sprite's final position, so the original target has no special claim to the hit.
 */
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
    const Vec2 toHeart = target.hartPoint() - target.position();
    // Predicted feet position in 25 ticks plus the offset from feet to heart, so the arrow comes
    // down at heart height.
    const Vec2 aim = target.getNextPosition(FLIGHT) + toHeart;
    const Ref<Sprite> arrow = battle.effects.createAnimation(*battle.mcEffectsContainer, skin,
                                                             man.firePoint(), {.facing = facing});
    if (isAxe) {
        const float turn = 540 * static_cast<float>(facing);
        battle.scope.tween(arrow, ticks(FLIGHT), {.rotation = turn});
    }
    const Arc arc{.isRotate = !isAxe, .isScale = true, .scale = 1};
    // Runs after this function has returned, so it owns the hit and keeps the arrow, but holds
    // `man` by reference.
    upDownMove(battle.scope, arrow, aim, FLIGHT, arc).then([&man, arrow, hit = std::move(hit)] {
        landArrow(man, arrow, hit);
    });
}

void landArrow(GameUnit& man, const Ref<Node>& arrow, const ArrowHit& hit) {
    const UnitQuery underArrow{
        .centre = arrow->position(), .radius = 26, .team = man.team, .count = 1};
    const bool isHit = bigBumCommand(man.battle, underArrow, [&](GameUnit& enemy) {
        addBlood(enemy, man, 0.5F);
        if (hit.effect) hit.effect(enemy);
        man.setDamage(enemy, {hit.damage, DamageType::PHYS, SubType::ARROW});
        arrow->removeSelf();
    });
    if (!isHit) createFallObject(man.battle, arrow);
}

}  // namespace ravel
