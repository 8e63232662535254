// Searches for units on the field. Every search first selects by side and radius, then sorts, then
// keeps the first `count` units, and only then applies the filters (`noFlying` and so on).
// Distances are measured on the screen, unlike those of `fieldDist2`.
#pragma once

#include <functional>
#include <vector>

#include "engine/ScreenGeometry.h"
#include "services/constants/BattleRules.h"

namespace ravel {

class GameEngine;
class GameUnit;

enum class UnitOrder {
    Creation,
    Nearest,  ///< measured to the feet
    Danger,   ///< units on roads, the nearest to its road's end first; then the others by distance
    Shuffled,
};

/// The default values find all enemies of the player, anywhere.
struct UnitQuery {
    /// No unit has this team, so all units are its enemies.
    static constexpr int EVERYBODY = 99;

    Vec2 centre = SCREEN_CENTRE;
    float radius = 2 * GW;
    int team = TEAM_PLAYER;
    bool isFriend = false;  ///< finds units of `team` instead of its enemies
    bool isHarts = true;    ///< `radius` is measured to the heart, not to the feet
    UnitOrder order = UnitOrder::Creation;
    int count = 1000;
    bool noFlying = false, noInvisible = false, noSpirits = false;
    bool onlyWalkers = false;  ///< only units that walk along a road by themselves
};

/// Returns the living units that match the query.
std::vector<GameUnit*> findUnits(GameEngine& battle, const UnitQuery& query);
/// Returns the first unit that matches the query and for which `isMeant` returns true, or null.
GameUnit* findUnit(GameEngine& battle, const UnitQuery& query,
                   const std::function<bool(const GameUnit&)>& isMeant = {});
/// Returns the number of units that match the query.
int countUnits(GameEngine& battle, const UnitQuery& query);

/// Returns the point in front of `man` where his weapon hits.
Vec2 meleePoint(const GameUnit& man);
/// For most skills: finds enemies of `man` that stand on the ground near him.
UnitQuery groundEnemies(const GameUnit& man, float radius, int count = 1000);
/// Like `groundEnemies`, but without invisible units.
UnitQuery visibleGroundEnemies(const GameUnit& man, float radius, int count = 1000,
                               UnitOrder order = UnitOrder::Creation);
/// Returns a random enemy near `man`, flying ones included, or null.
GameUnit* randomEnemy(const GameUnit& man, float radius);

/// Calls `damageFunction`, which can also heal or do something else, for each unit that matches the
/// query. Returns whether there was any. The units are searched before the first call, so one that
/// an earlier call has killed is still passed.
bool bigBumCommand(GameEngine& battle, const UnitQuery& query,
                   const std::function<void(GameUnit&)>& damageFunction);

/// The sort key of `UnitOrder::Danger`; smaller is more dangerous. For units on a road, the number
/// of points up to its end; for others, the squared distance from `centre`.
float dangerOf(const GameUnit& unit, Vec2 centre);

/// Returns the first unit that isn't in a melee, or null.
GameUnit* firstFree(const std::vector<GameUnit*>& units);
/// Returns the first unit that isn't in a melee or, if all are, the first one. Fighters choose
/// their target with this.
GameUnit* unitForMelle(const std::vector<GameUnit*>& units);

/// Returns a chain of up to `count` enemies, starting with `first`. The next one is always the
/// nearest new enemy within `dist` of the previous one.
std::vector<GameUnit*> getMultyEnemys(const GameUnit& man, GameUnit& first, int count, float dist);
/// Like `getMultyEnemys`, but the next enemy is random and may have been hit before.
std::vector<GameUnit*> getMultyEnemysKaski(const GameUnit& man, GameUnit& first, int count,
                                           float dist);

}  // namespace ravel
