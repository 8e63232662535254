// What a unit can be doing: the states that its definition lists by name, and those that it is
// ordered into through `GameUnit::addUrgentState`.
#pragma once

#include <span>

#include "battle/ai/Actions.h"

namespace ravel {

/// The factories of those names, for one unit. An unknown name is a DataError.
StateList makeStates(GameUnit& man, std::span<const std::string> names);

using Order = std::shared_ptr<StateFactory>;

// ---- MoveStates.cpp

/// Round obstacles, in the unit's own way of moving.
Order MoveHeroState(GameUnit& man, Vec2 point, Walk how);
/// Straight there, also off the field, until `abort` holds or, without one, until it dies.
Order MoveState(GameUnit& man, Vec2 point, Walk how = {}, Condition abort = {});
/// Flees back along its road for `time` updates, unless somebody stops it.
Order MoveBackState(GameUnit& man, int time);

// ---- AttackStates.cpp

/// Fights that enemy until he is dead, in the way that the unit's definition names. A tower's
/// warrior gives up when he has been drawn too far from it.
Order attackState(GameUnit& man, GameUnit& enemy, bool isStayPoint);

// ---- IdleStates.cpp

/// Lets go of its target and stands; it is over on update `time` + 3.
Order StunState(GameUnit& man, int time);
/// Does nothing, while others work on it.
Order StayState(int time);
/// A script's own actions.
Order DoState(std::vector<Action> actions);
/// Cheers for as long as it lives.
Order WinState(GameUnit& man);
Order GiveFiveState(GameUnit& man, GameUnit& partner);

}  // namespace ravel
