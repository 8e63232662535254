// What a unit can be doing: the states that its definition lists by name, and those that it is
// ordered into through `GameUnit::addUrgentState`.
#pragma once

#include <span>

#include "battle/ai/Actions.h"

namespace ravel {

/// The factories of those names, for one unit.
StateList makeStates(GameUnit& man, std::span<const std::string> names);

using Order = std::shared_ptr<StateFactory>;

Order MoveHeroState(GameUnit& man, Vec2 point, Walk how);
/// Lets go of its target and stands; it is over on update `time` + 3.
Order StunState(GameUnit& man, int time);
/// Does nothing, while others work on it.
Order StayState(int time);
/// A script's own actions.
Order DoState(std::vector<Action> actions);

}  // namespace ravel
