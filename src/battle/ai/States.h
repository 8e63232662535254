// What a unit can be doing: the states that its definition lists by name, and the urgent ones,
// which come to it through `GameUnit::addUrgentState`.
#pragma once

#include <span>

#include "battle/ai/Actions.h"

namespace ravel {

/// The factories of those names, for one unit. An unknown name is a DataError.
StateList makeStates(GameUnit& man, std::span<const std::string> names);

using UrgentState = std::shared_ptr<StateFactory>;

// ---- MoveStates.cpp

/// Round obstacles, in the unit's own way of moving.
UrgentState MoveHeroState(GameUnit& man, Vec2 point, Walk how);
/// Straight there, also off the field, until `abort` holds or, without one, until it dies.
UrgentState MoveState(GameUnit& man, Vec2 point, Walk how = {}, Condition abort = {});
/// Flees back along its road for `time` updates, unless somebody stops it.
UrgentState MoveBackState(GameUnit& man, int time);

// ---- AttackStates.cpp

/// Fights that enemy until he is dead, in the way that the unit's definition names. A tower's
/// warrior gives up when he has been drawn too far from it. It `isDone` with the first blow or
/// shot.
UrgentState attackState(GameUnit& man, GameUnit& enemy, bool isStayPoint);

// ---- IdleStates.cpp

/// Lets go of its target and stands; it is over on update `time` + 3. The one who fights it doesn't
/// forget it: with his next blow, or as it comes to, it turns to him again, or it would walk past.
UrgentState StunState(GameUnit& man, int time);
/// Does nothing, while others work on it.
UrgentState StayState(int time);
/// A script's own actions.
UrgentState DoState(std::vector<Action> actions);
/// Cheers for as long as it lives.
UrgentState WinState(GameUnit& man);
UrgentState GiveFiveState(GameUnit& man, GameUnit& partner);

}  // namespace ravel
