// Who stands where. There is one query, and its steps always come in the same order: side and
// radius, then the order, then the limit, and only then the filters. Distances are plain ones, not
// those of `fieldDist2`.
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
    Nearest,  ///< by their feet
    Danger,   ///< those on a road, nearest to its end first; then the others, nearest first
    Shuffled,
};

/// Left as it is, it asks for all enemies of the player, wherever they are.
struct UnitQuery {
    /// Nobody has this team, so its enemies are everybody.
    static constexpr int EVERYBODY = 99;

    Vec2 centre = SCREEN_CENTRE;
    float radius = 2 * GW;
    int team = TEAM_PLAYER;
    bool isFriend = false;  ///< that team itself, not all others
    bool isHarts = true;    ///< measure to the heart, not to the feet
    UnitOrder order = UnitOrder::Creation;
    int count = 1000;
    bool noFlying = false, noInvisible = false, noSpirits = false;
    bool onlyWalkers = false;  ///< those who walk a road by themselves
};

/// The living units that the query asks for.
std::vector<GameUnit*> findUnits(GameEngine& battle, const UnitQuery& query);
/// The first of them, if there is any; with `isMeant`, the first for whom that is true.
GameUnit* findUnit(GameEngine& battle, const UnitQuery& query,
                   const std::function<bool(const GameUnit&)>& isMeant = {});
/// How many there are.
int countUnits(GameEngine& battle, const UnitQuery& query);

/// Where those stand whom `man` can hit with what he holds.
Vec2 meleePoint(const GameUnit& man);
/// What most skills look for: enemies of `man` around him that stand on the ground.
UnitQuery groundEnemies(const GameUnit& man, float radius, int count = 1000);
/// Those of them who can be seen.
UnitQuery visibleGroundEnemies(const GameUnit& man, float radius, int count = 1000,
                               UnitOrder order = UnitOrder::Creation);
/// Any enemy around `man`, in the air too, if there is one.
GameUnit* randomEnemy(const GameUnit& man, float radius);

/// Every area hit, heal and effect: calls `damageFunction` for each unit that the query finds, and
/// answers whether there was any. The list is made first, so a unit may be dead when its turn
/// comes.
bool bigBumCommand(GameEngine& battle, const UnitQuery& query,
                   const std::function<void(GameUnit&)>& damageFunction);

/// What the order of danger goes by, the less the worse: the points of its road that a walker has
/// left, and for the others their squared distance from `centre`.
float dangerOf(const GameUnit& unit, Vec2 centre);

/// The first of them who is in no fight, if any.
GameUnit* firstFree(const std::vector<GameUnit*>& units);
/// The same, or else the first of all: whom a fighter picks.
GameUnit* unitForMelle(const std::vector<GameUnit*>& units);

/// Up to `count` enemies of `man`, from `first` on: each the nearest new one within `dist` of the
/// one before.
std::vector<GameUnit*> getMultyEnemys(const GameUnit& man, GameUnit& first, int count, float dist);
/// The same for what bounces: the next one is drawn by lot, and may have been hit before.
std::vector<GameUnit*> getMultyEnemysKaski(const GameUnit& man, GameUnit& first, int count,
                                           float dist);

}  // namespace ravel
