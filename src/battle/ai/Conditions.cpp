/*
 * Decides whether a unit is close enough to something, whether it can hurt an enemy, and whom it
 * fights next. `ifFindTarget` ties these checks together: it queries the enemies in order of
 * danger, drops for melee fighters those that `isWithinMelee` rejects, and stores its choice in
 * `currentTarget`, which `isOnMeleAttackRange` reads later. Distances are compared as squares, so
 * a range has to be squared too.
 */
#include "battle/ai/Conditions.h"

#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "services/constants/DamageType.h"

namespace ravel {

Condition ifDead(const GameUnit& man) {
    return [&man] { return man.isDead; };
}

Condition ifTimer(int n) {
    // The count lives in the closure and stops at 0. With n = 3, the calls return false, false,
    // true, and then true again; with n = 0 or 1, already the first call returns true.
    return [callsLeft = n]() mutable {
        if (callsLeft > 0) --callsLeft;
        return callsLeft <= 0;
    };
}

bool ifIsOnPoint(const GameUnit& man, Vec2 point, float range) {
    return dist2(man.position(), point) <= range * range;
}

Vec2 sidePoint(const GameUnit& man, const GameUnit& enemy, float reach) {
    // Equal x counts as coming from the left. A unit at x = 100 with an enemy at x = 130 and a
    // reach of 20 gets x = 110, at the enemy's height.
    const bool isFromLeft = enemy.position().x >= man.position().x;
    return enemy.position() + Vec2{isFromLeft ? -reach : reach, 0};
}

bool isOnMeleAttackRange(const GameUnit& man) {
    const GameUnit& enemy = *man.currentTarget;
    return !enemy.isFlying && !enemy.isSpirit && ifIsOnPoint(man, sidePoint(man, enemy));
}

Reach meleeReach(const GameUnit& man) {
    const Tower* tower = man.parentTower;
    if (!tower || !man.battle.game.roster.isAutoFight()) return {man.position(), man.melee};
    return {tower->spot, tower->attackDistance + man.melee};
}

bool canHit(const GameUnit& man, const GameUnit& enemy) {
    const bool isShooter = man.data.isHaveSecondAttack;
    const bool isMagician = man.damageType == DamageType::MAGIC;
    return (!enemy.isFlying || isShooter) && (!enemy.isSpirit || isMagician);
}

bool isWithinMelee(const GameUnit& man, const GameUnit& enemy) {
    // `canHit` lets shooters hit flying enemies, so these need their own check here.
    if (enemy.isDead || enemy.isFlying || !canHit(man, enemy)) return false;
    const Reach reach = meleeReach(man);
    return dist2(reach.centre, enemy.position()) < reach.radius * reach.radius;
}

UnitQuery visibleEnemies(const GameUnit& man, Reach reach, int count) {
    return {.centre = reach.centre,
            .radius = reach.radius,
            .team = man.team,
            .order = UnitOrder::Danger,
            .count = count,
            .noInvisible = true,
            .noSpirits = man.damageType != DamageType::MAGIC};
}

std::vector<GameUnit*> findVisibleEnemies(const GameUnit& man, Reach reach, int count) {
    return findUnits(man.battle, visibleEnemies(man, reach, count));
}

GameUnit* preferredTarget(const std::vector<GameUnit*>& enemies) {
    const auto outOfSwordsReach = std::ranges::find_if(
        enemies, [](const GameUnit* enemy) { return enemy->isSpirit || enemy->isFlying; });
    if (outOfSwordsReach != enemies.end()) return *outOfSwordsReach;
    return enemies.empty() ? nullptr : enemies.front();
}

bool ifFindTarget(GameUnit& man) {
    // More than one enemy is requested because the melee filter below may drop the first ones.
    constexpr int MOST_ENEMIES = 20;
    const bool isShooter = man.data.isHaveSecondAttack;
    const Reach reach{man.position(), isShooter ? man.range.get() : man.melee};
    std::vector<GameUnit*> enemies = findVisibleEnemies(man, reach, MOST_ENEMIES);
    // The search compares the position of the enemies' hearts, but `isWithinMelee` that of their
    // feet.
    if (!isShooter)
        std::erase_if(enemies, [&man](const GameUnit* one) { return !isWithinMelee(man, *one); });
    // The previous `currentTarget` stays as it is if nobody is found.
    if (enemies.empty()) return false;
    // Erasing kept the order, so the front is still the most dangerous enemy left.
    man.currentTarget = isShooter ? preferredTarget(enemies) : enemies.front();
    return true;
}

}  // namespace ravel
