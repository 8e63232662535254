// What the files of states share. Each of them lists the states that definitions may name.
#pragma once

#include "battle/ai/States.h"

namespace ravel {

/// The dead are never updated, so no state asks whether its unit lives.
class UnitState : public StateFactory {
public:
    explicit UnitState(GameUnit& man) : man(man) {}

protected:
    /// The same action; as it runs, what an order was given for is done.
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

/// For a shooter of a tower, in auto-fight.
std::shared_ptr<StateFactory> MoveDistTargetState(GameUnit& man);

/// Whether the unit has a tower and is farther from it than `share` of the tower's reach.
bool isAwayFromTower(const GameUnit& man, float share = 1);
/// `isOver`, but a unit that it catches running stands still: shooters have no state to see to
/// that.
Condition standWhen(GameUnit& man, Condition isOver);

/// The state is built when its turn comes, from where the unit then stands.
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
