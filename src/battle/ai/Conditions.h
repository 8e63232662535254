// What states and actions ask about a unit and its surroundings. Distances are plain ones, not
// those of `fieldDist2`.
#pragma once

#include "battle/ai/AIManager.h"
#include "battle/commands/UnitQueries.h"
#include "engine/Geometry.h"
#include "services/constants/BattleRules.h"

namespace ravel {

class GameUnit;

/// A circle in which a unit looks for enemies.
struct Reach {
    Vec2 centre;
    float radius;
};

Condition ifDead(const GameUnit& man);
/// Holds from its n-th call on.
Condition ifTimer(int n);
/// Whether it is no farther from the point than `range`.
bool ifIsOnPoint(const GameUnit& man, Vec2 point, float range = MIN_MOVE_DIST);

/// Where `man` stands to fight `enemy`: beside him, on the side that he comes from.
Vec2 sidePoint(const GameUnit& man, const GameUnit& enemy, float reach = MELEE_DISTANCE);
/// Whether it stands beside its target, which it must have, and can hit it.
bool isOnMeleAttackRange(const GameUnit& man);
/// Around the unit; in auto-fight a tower's warrior guards all the ground of his tower.
Reach meleeReach(const GameUnit& man);
/// Only shooters reach flyers, and only magic hurts spirits.
bool canHit(const GameUnit& man, const GameUnit& enemy);
/// Whether a swordsman goes up to that enemy. The search for a target and the walk to it share this
/// answer, or he would turn round between the two for ever.
bool isWithinMelee(const GameUnit& man, const GameUnit& enemy);

/// Asks for those of the `count` most dangerous enemies in reach whom the unit can see and hurt.
UnitQuery visibleEnemies(const GameUnit& man, Reach reach, int count);
std::vector<GameUnit*> findVisibleEnemies(const GameUnit& man, Reach reach, int count);
/// Whom a shooter picks of those: the first that swords can't reach, or else the first, or null.
GameUnit* preferredTarget(const std::vector<GameUnit*>& enemies);
/// Makes the most dangerous enemy within reach the unit's target, if there is one. Swordsmen heed
/// only those whom they go up to.
bool ifFindTarget(GameUnit& man);

}  // namespace ravel
