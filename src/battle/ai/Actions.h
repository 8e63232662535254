// The small steps that states are made of. Unless it says otherwise, an action is done at its first
// call, which still takes the unit a whole tick.
#pragma once

#include <string>

#include "battle/ai/Conditions.h"
#include "engine/Layered.h"
#include "services/constants/BattleRules.h"

namespace ravel {

inline constexpr std::string_view TELEPORT_EFFECT = "manEffects/TPEffect";

/// Does anything, at once.
template <class Work>
Action act(Work work) {
    return [work = std::move(work)]() mutable {
        work();
        return true;
    };
}

// ---- Actions.cpp: waiting, looks and place

/// Done on its n-th call, and then counts anew.
Action ActWait(int n);
Action ActChangeSkin(GameUnit& man, std::string_view clip);
/// One of the unit's own clips, as it is called when the action runs.
Action ActChangeSkin(GameUnit& man, const Layered<std::string>& clip);
/// Done when the unit stands, or plays another clip than at the first call.
Action ActWaitEndAnimation(GameUnit& man);
Action ActRotateToPoint(GameUnit& man, Vec2 point);
/// To where `other` stands when the action runs.
Action ActRotateToPoint(GameUnit& man, const GameUnit& other);
Action ActRotateToTarget(GameUnit& man);
/// Where it then stands, even if it was running.
Action ActSetPosition(GameUnit& man, Vec2 point);
Action ActSetStayPoint(GameUnit& man, Vec2 point);
/// In the effects layer of the unit's battle.
Action ActCreateEffect(GameUnit& man, Vec2 point, std::string_view name);
Action ActPlaySound(GameUnit& man, std::string id, int delay);
Action ActMonsterPass(GameUnit& man);
/// One step of every spell that is ready.
Action ActExecuteSpells(GameUnit& man);

// ---- TargetActions.cpp: who fights whom

Action ActSetEnemy(GameUnit& man, GameUnit& enemy);
Action ActFreeFromTarget(GameUnit& man);
Action ActFindTarget(GameUnit& man);
/// The most dangerous enemy in reach, or the nearest; those who fight nobody yet come first.
Action ActFindTargetForMelle(GameUnit& man);
Action ActFindTargetForMelleNear(GameUnit& man);
/// If its target fights somebody else, it pairs off with a free enemy in reach.
Action ActFindBetterTarget(GameUnit& man);
/// The enemy turns to `man`, unless he is in a fight.
Action ActCallToBattle(GameUnit& man, GameUnit& enemy);
/// The player's idle swordsmen near its target come over.
Action ActCallHelp(GameUnit& man);
/// Lets go of a target that is out of its reach.
Action ActCheckDistanceToTarget(GameUnit& man);

// ---- WalkActions.cpp: these are done on arrival

struct Walk {
    bool isStayPoint = false;  ///< where it arrives becomes its post
    bool isAgresiv = false;    ///< it stops for an enemy within reach
};

struct Chase {
    float dist = MIN_MOVE_DIST;    ///< from its goal at which it has arrived
    bool isToMelle = true;         ///< the goal is beside the enemy, not the enemy himself
    float reach = MELEE_DISTANCE;  ///< how far beside
};

/// Straight there, through whatever lies between.
Action ActDoMoveTo(GameUnit& man, Vec2 point);
/// Along its road, in either direction, from point `first` to `last`.
Action ActDoMoveToWayPoint(GameUnit& man, int first, int last);
/// The rest of its road as if on rails.
Action ActBotMove(GameUnit& man);
/// Round obstacles, on a way that is planned now. Done at once if there is none.
Action ActMoveTo(GameUnit& man, Vec2 point, Walk how = {});
/// The same, but it teleports when the goal is more than four cells away, and stops for nobody.
Action ActTpTo(GameUnit& man, Vec2 point, Walk how = {});
/// Whichever of these two the unit's `moveCommand` names.
Action ActMoveCommand(GameUnit& man, Vec2 point, Walk how = {});
/// Follows the enemy wherever he goes.
Action ActMoveToEnemy(GameUnit& man, GameUnit& enemy, Chase how = {});

/// Where `ActMoveTo` would lead the unit; its own place, if nowhere.
Vec2 endOfWalk(const GameUnit& man, Vec2 point);

}  // namespace ravel
