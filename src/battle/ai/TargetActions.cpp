// Actions that decide which units fight each other.
#include "battle/ai/Actions.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

/// Leaves out enemies to whom the unit wouldn't walk, for example a flying bat or an orc slightly
/// out of reach. Otherwise the unit could choose such an enemy and ignore those whom it can reach.
std::vector<GameUnit*> enemiesIn(const GameUnit& man, Reach reach, UnitOrder order) {
    std::vector<GameUnit*> enemies = findUnits(
        man.battle,
        {.centre = reach.centre, .radius = reach.radius, .team = man.team, .order = order});
    std::erase_if(enemies, [&man](const GameUnit* one) { return !isWithinMelee(man, *one); });
    return enemies;
}

Reach ownReach(const GameUnit& man) { return {man.position(), man.melee}; }

// Sets only one side of a fight. A null enemy, as when a search finds nobody, leaves the old
// target in place.
void engage(GameUnit& man, GameUnit* enemy) {
    if (!enemy) return;
    man.currentTarget = enemy;
    man.isInMeleBattle = true;
}

// A helper must stand idle without a target. Heroes and units with a second attack are never
// called away.
bool isFreeToHelp(const GameUnit& man) {
    return !man.isHero && !man.data.isHaveSecondAttack && !man.isInMeleBattle &&
           !man.currentTarget && man.currentAnim == ANIM_STAY;
}

}  // namespace

Action ActSetEnemy(GameUnit& man, GameUnit& enemy) {
    return act([&man, &enemy] { man.currentTarget = &enemy; });
}

Action ActFreeFromTarget(GameUnit& man) {
    return act([&man] { man.freeFromTarget(); });
}

Action ActFindTarget(GameUnit& man) {
    return act([&man] { ifFindTarget(man); });
}

// The search is made when the action runs, not when it is created, so it sees the units as they
// are then.
Action ActFindTargetForMelle(GameUnit& man) {
    return act(
        [&man] { engage(man, unitForMelle(enemiesIn(man, meleeReach(man), UnitOrder::Danger))); });
}

Action ActFindTargetForMelleNear(GameUnit& man) {
    return act(
        [&man] { engage(man, unitForMelle(enemiesIn(man, ownReach(man), UnitOrder::Nearest))); });
}

Action ActFindBetterTarget(GameUnit& man) {
    return act([&man] {
        const GameUnit* targetOfTarget =
            man.currentTarget ? man.currentTarget->currentTarget : nullptr;
        // A target that fights nobody, or fights this unit, is kept. If A attacks B while B
        // attacks C, A looks for somebody else.
        const bool fightsSomebodyElse = targetOfTarget && targetOfTarget != &man;
        if (!fightsSomebodyElse) return;
        if (GameUnit* enemy = firstFree(enemiesIn(man, ownReach(man), UnitOrder::Danger))) {
            engage(man, enemy);
            // Both sides are set, so that the new pair fight each other. The old target keeps its
            // own opponent.
            engage(*enemy, &man);
        }
    });
}

Action ActCallToBattle(GameUnit& man, GameUnit& enemy) {
    return act([&man, &enemy] {
        // An enemy already in melee keeps its opponent.
        if (!enemy.isInMeleBattle) engage(enemy, &man);
    });
}

Action ActCallHelp(GameUnit& man) {
    return act([&man] {
        constexpr float WITHIN_HAIL = 120;
        const GameUnit* enemy = man.currentTarget;
        if (man.team != TEAM_PLAYER || !enemy) return;
        const auto callHelper = [enemy](GameUnit& helper) {
            if (!isFreeToHelp(helper)) return;
            // The helper stays on the side from which it comes: with the enemy at x = 200, a
            // helper at 150 goes to 200 - MELEE_DISTANCE, and one at 200 or beyond to 200 +
            // MELEE_DISTANCE.
            const float side = helper.position().x < enemy->position().x ? -1 : 1;
            const Vec2 besideEnemy = enemy->position() + Vec2{side * MELEE_DISTANCE, 0};
            // The helper's own companions come along, since `moveCommand` sends them too.
            moveCommand(helper, besideEnemy, {.isAgresiv = true}, /*isClear=*/false);
        };
        bigBumCommand(man.battle,
                      {.centre = enemy->position(), .radius = WITHIN_HAIL, .isFriend = true},
                      callHelper);
    });
}

Action ActCheckDistanceToTarget(GameUnit& man) {
    return act([&man] {
        if (!man.currentTarget) return;
        // A target at exactly `melee` still counts as in reach and is kept.
        const bool isInReach = ifIsOnPoint(man, man.currentTarget->position(), man.melee);
        if (!isInReach) man.freeFromTarget();
    });
}

}  // namespace ravel
