// Conditions and searches that states and actions use. They measure distances on the screen, so
// every range is a circle. The player's orders use an ellipse for towers; see `fieldDist2`.
#pragma once

#include "battle/ai/AIManager.h"
#include "battle/commands/UnitQueries.h"
#include "engine/Geometry.h"
#include "services/constants/BattleRules.h"

namespace ravel {

class GameUnit;

/// The circle in which a unit looks for enemies.
struct Reach {
    Vec2 centre;
    float radius;
};

Condition ifDead(const GameUnit& man);
/// Returns a condition that is true from its n-th call on.
Condition ifTimer(int n);
/// Returns true if the distance between unit and point is at most `range`.
bool ifIsOnPoint(const GameUnit& man, Vec2 point, float range = MIN_MOVE_DIST);

/// Returns the point beside `enemy` from which `man` fights him. This point is on the side from
/// which `man` comes.
Vec2 sidePoint(const GameUnit& man, const GameUnit& enemy, float reach = MELEE_DISTANCE);
/// Returns true if the unit stands beside its target, which must not fly or be a spirit. The unit
/// must have a target.
bool isOnMeleAttackRange(const GameUnit& man);
/// Returns the area in which the unit looks for enemies to fight hand to hand. In auto-fight, a
/// tower's fighter covers the whole area of his tower.
Reach meleeReach(const GameUnit& man);
/// Flying enemies can only be hit by shooters, and spirits only by magic.
bool canHit(const GameUnit& man, const GameUnit& enemy);
/// Returns true if a melee fighter would walk to this enemy. Both the search for a target and the
/// walk use this function; otherwise the unit could turn back and forth forever.
bool isWithinMelee(const GameUnit& man, const GameUnit& enemy);

/// Returns a query for those of the `count` most dangerous enemies in reach that the unit can see
/// and hurt. Flying enemies are included, although only shooters can hurt them.
UnitQuery visibleEnemies(const GameUnit& man, Reach reach, int count);
std::vector<GameUnit*> findVisibleEnemies(const GameUnit& man, Reach reach, int count);
/// Returns the target of a shooter: the first enemy that melee fighters can't hit. If there is
/// none, returns the first enemy, or null if the list is empty.
GameUnit* preferredTarget(const std::vector<GameUnit*>& enemies);
/// Makes an enemy in reach the unit's target, and returns false if there is none. Shooters choose
/// the `preferredTarget`, melee fighters the most dangerous enemy that they would walk to.
bool ifFindTarget(GameUnit& man);

}  // namespace ravel
