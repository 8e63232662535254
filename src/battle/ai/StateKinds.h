// Shared by the source files of the states. Each of these files lists its states that can be named
// in the units' data.
#pragma once

#include "battle/ai/States.h"

namespace ravel {

/// Dead units aren't updated, so the states don't have to check this.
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

/// For the shooters of a tower, in auto-fight.
std::shared_ptr<StateFactory> MoveDistTargetState(GameUnit& man);

/// Returns true if the unit belongs to a tower and is farther from it than `share` of the tower's
/// range.
bool isAwayFromTower(const GameUnit& man, float share = 1);
/// Same as `isOver`, but also stops the running animation when it returns true. Shooters have no
/// other state that does this.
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
