// The states of units: those that are listed in a unit's data, and urgent ones, which are passed to
// `GameUnit::addUrgentState`.
#pragma once

#include <span>

#include "battle/ai/Actions.h"

namespace ravel {

/// Creates the factories with these names for a unit. Throws DataError if a name is unknown.
StateList makeStates(GameUnit& man, std::span<const std::string> names);

using UrgentState = std::shared_ptr<StateFactory>;

// ---- MoveStates.cpp

/// Walks around obstacles, or teleports if the unit's `moveCommand` says so.
UrgentState MoveHeroState(GameUnit& man, Vec2 point, Walk how);
/// Walks in a straight line, even outside the field, until `abort` returns true. By default, until
/// the unit is dead.
UrgentState MoveState(GameUnit& man, Vec2 point, Walk how = {}, Condition abort = {});
/// The unit runs back along its road for `time` updates, unless an enemy stops it.
UrgentState MoveBackState(GameUnit& man, int time);

// ---- AttackStates.cpp

/// Fights the enemy until he is dead, by melee or shots, depending on the unit's data. A tower's
/// fighter gives up if he gets too far away from his tower. `isDone` is set with the first attack.
UrgentState attackState(GameUnit& man, GameUnit& enemy, bool isStayPoint);

// ---- IdleStates.cpp

/// The unit gives up its target and stands for `time` + 3 updates. Its opponent continues the
/// fight: the unit turns to him again when he strikes, or when the stun ends. Otherwise it would
/// walk past him.
UrgentState StunState(GameUnit& man, int time);
/// The unit does nothing, while other code controls it.
UrgentState StayState(int time);
/// Runs the actions of a script.
UrgentState DoState(std::vector<Action> actions);
/// The unit celebrates until it is dead.
UrgentState WinState(GameUnit& man);
UrgentState GiveFiveState(GameUnit& man, GameUnit& partner);

}  // namespace ravel
