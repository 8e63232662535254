// Shared by the source files of the states. Each of these files lists its states that can be named
// in the units' data.
#pragma once

#include "battle/ai/States.h"

namespace ravel {

/// Base class of the factories for a unit's states. The states don't have to check whether the unit
/// is dead, because dead units aren't updated.
class UnitState : public StateFactory {
public:
    explicit UnitState(GameUnit& man) : man(man) {}

protected:
    /// Wraps an action so that it sets `isDone` when it runs: the order's purpose is then
    /// fulfilled.
    Action doneWith(Action deed) {
        return [this, deed = std::move(deed)] {
            isDone = true;
            return deed();
        };
    }

    GameUnit& man;
};

struct StateKind {
    std::string_view name;
    std::shared_ptr<StateFactory> (*make)(GameUnit&);
};

template <class S, auto... SETTINGS>
std::shared_ptr<StateFactory> makeState(GameUnit& man) {
    return std::make_shared<S>(man, SETTINGS...);
}

std::span<const StateKind> moveStates();
std::span<const StateKind> approachStates();
std::span<const StateKind> attackStates();
std::span<const StateKind> idleStates();

/// Creates the state in which a tower's shooters walk towards enemies in auto-fight.
std::shared_ptr<StateFactory> MoveDistTargetState(GameUnit& man);

/// Returns true if the unit belongs to a tower and is farther from it than `share` of the tower's
/// range.
bool isAwayFromTower(const GameUnit& man, float share = 1);
/// Returns a condition that is true when `isOver` is. It then also makes a walking unit stand.
/// Shooters need this because otherwise they would go on playing their walking clip.
Condition standWhen(GameUnit& man, Condition isOver);

/// Calls `build` only when the state begins, so that it can use the unit's position at that time.
template <class Build>
UrgentState makeUrgentState(Build build) {
    struct Factory final : StateFactory {
        explicit Factory(Build build) : build(std::move(build)) {}
        State execute() override { return build(); }
        Build build;
    };
    return std::make_shared<Factory>(std::move(build));
}

}  // namespace ravel
