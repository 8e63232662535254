// The small steps that states are made of. Unless it says otherwise, an action is done at its first
// call, which still takes the unit a whole tick.
#pragma once

#include <string>

#include "battle/ai/AIManager.h"
#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct Walk {
    bool isStayPoint = false;  ///< where it arrives becomes its post
    bool isAgresiv = false;    ///< it stops for an enemy within reach
};

/// Does anything, at once.
template <class Work>
Action act(Work work) {
    return [work = std::move(work)]() mutable {
        work();
        return true;
    };
}

/// Done on its n-th call, and then counts anew.
Action ActWait(int n);
/// `clip` is read when the action runs, so it must last: a literal, or one of the unit's clip
/// names.
Action ActChangeSkin(GameUnit& man, const std::string& clip);
Action ActChangeSkin(GameUnit& man, const char* clip);
/// Done when the unit stands, or plays another clip than at the first call.
Action ActWaitEndAnimation(GameUnit& man);
Action ActRotateToTarget(GameUnit& man);

Action ActFreeFromTarget(GameUnit& man);
Action ActFindTargetForMelle(GameUnit& man);
Action ActFindBetterTarget(GameUnit& man);
Action ActCallToBattle(GameUnit& man, GameUnit& enemy);
Action ActCallHelp(GameUnit& man);
Action ActCheckDistanceToTarget(GameUnit& man);
Action ActMonsterPass(GameUnit& man);

/// Walks its road from point `first` to the end.
Action ActDoMoveToWayPoint(GameUnit& man, int first);
/// Walks round obstacles, on a way that is planned now. Done at once if there is none.
Action ActMoveTo(GameUnit& man, Vec2 point, Walk how = {});
/// Follows the enemy until it stands beside him.
Action ActMoveToEnemy(GameUnit& man, GameUnit& enemy);

/// Makes the most dangerous enemy within reach the unit's target, if there is one.
bool ifFindTarget(GameUnit& man);
/// Whether it stands beside its target and can hit it.
bool isOnMeleAttackRange(const GameUnit& man);
Condition ifDead(const GameUnit& man);
/// Where `man` stands to fight `enemy`: beside him, on the side that he comes from.
Vec2 sidePoint(const GameUnit& man, const GameUnit& enemy);

}  // namespace ravel
