// The actions that states consist of. Unless a comment says otherwise, an action is done with its
// first call, which takes the unit one tick.
#pragma once

#include <string>

#include "battle/ai/Conditions.h"
#include "engine/Layered.h"
#include "services/constants/BattleRules.h"

namespace ravel {

inline constexpr std::string_view TELEPORT_EFFECT = "manEffects/TPEffect";

/// Returns an action that calls `work` once.
template <class Work>
Action act(Work work) {
    return [work = std::move(work)]() mutable {
        work();
        return true;
    };
}

// ---- Actions.cpp: waiting, animations and positions

/// Waits: done with the n-th call. After that, the action can be used again.
Action ActWait(int n);
Action ActChangeSkin(GameUnit& man, std::string_view clip);
/// `clip` is one of the unit's own clips, such as `anim_stay`. Its name is read when the action
/// runs.
Action ActChangeSkin(GameUnit& man, const Layered<std::string>& clip);
/// Waits until the unit stands, or plays another clip than at the first call.
Action ActWaitEndAnimation(GameUnit& man);
Action ActRotateToPoint(GameUnit& man, Vec2 point);
/// Turns `man` to the position that `other` has when the action runs.
Action ActRotateToPoint(GameUnit& man, const GameUnit& other);
Action ActRotateToTarget(GameUnit& man);
/// Puts the unit at `point`, where it then stands, even if it was walking.
Action ActSetPosition(GameUnit& man, Vec2 point);
Action ActSetStayPoint(GameUnit& man, Vec2 point);
/// Creates the effect in the effects layer of the unit's battle.
Action ActCreateEffect(GameUnit& man, Vec2 point, std::string_view name);
Action ActPlaySound(GameUnit& man, std::string id, int delay);
Action ActMonsterPass(GameUnit& man);
/// Runs one step of each skill that is ready.
Action ActExecuteSpells(GameUnit& man);

// ---- TargetActions.cpp: choosing opponents

Action ActSetEnemy(GameUnit& man, GameUnit& enemy);
Action ActFreeFromTarget(GameUnit& man);
Action ActFindTarget(GameUnit& man);
/// Chooses the most dangerous enemy in reach as target, preferably one that isn't fighting yet.
/// `ActFindTargetForMelleNear` prefers the nearest enemy instead.
Action ActFindTargetForMelle(GameUnit& man);
Action ActFindTargetForMelleNear(GameUnit& man);
/// If the unit's target is fighting somebody else, the unit starts a fight with a free enemy in
/// reach, if there is one.
Action ActFindBetterTarget(GameUnit& man);
/// Makes `enemy` fight `man`, unless `enemy` is already fighting.
Action ActCallToBattle(GameUnit& man, GameUnit& enemy);
/// Calls the player's idle swordsmen near the unit's target to help.
Action ActCallHelp(GameUnit& man);
/// Gives up a target that is out of reach.
Action ActCheckDistanceToTarget(GameUnit& man);

// ---- WalkActions.cpp: these actions are done when the unit arrives

struct Walk {
    bool isStayPoint = false;  ///< the destination becomes the unit's new post
    bool isAgresiv = false;    ///< the unit stops if an enemy is in reach
};

struct Chase {
    float dist = MIN_MOVE_DIST;    ///< the unit has arrived at this distance from the goal
    bool isToMelle = true;         ///< the goal is a point beside the enemy, not the enemy himself
    float reach = MELEE_DISTANCE;  ///< distance of that point from the enemy
};

/// Walks in a straight line, even through obstacles.
Action ActDoMoveTo(GameUnit& man, Vec2 point);
/// Walks along the unit's road from point `first` to `last`, forwards or backwards.
Action ActDoMoveToWayPoint(GameUnit& man, int first, int last);
/// Moves the unit along its road until the road ends.
Action ActBotMove(GameUnit& man);
/// Walks around obstacles. The path is planned when this function is called. If there is no path,
/// the action is done at once.
Action ActMoveTo(GameUnit& man, Vec2 point, Walk how = {});
/// Like `ActMoveTo`, but the unit teleports if the goal is more than four cells away, and doesn't
/// stop for enemies.
Action ActTpTo(GameUnit& man, Vec2 point, Walk how = {});
/// Uses `ActMoveTo` or `ActTpTo`, depending on the unit's `moveCommand`.
Action ActMoveCommand(GameUnit& man, Vec2 point, Walk how = {});
/// Follows the enemy, even if he moves.
Action ActMoveToEnemy(GameUnit& man, GameUnit& enemy, Chase how = {});

/// Returns the point where `ActMoveTo` would end, or the unit's position if there is no path.
Vec2 endOfWalk(const GameUnit& man, Vec2 point);

}  // namespace ravel
