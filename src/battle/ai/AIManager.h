// The AI of a unit. Its states are sorted by priority: once a tick, a higher state can replace the
// current one, then one step of the current state runs. Orders, stuns and scenes are urgent states,
// which only another urgent state can replace.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ravel {

/// Does the work of one tick, and returns true when the action is done. An action can remember its
/// earlier calls, for example to count them.
using Action = std::function<bool()>;
using Condition = std::function<bool()>;

/// A list of actions. Each update runs one action. If a state has n actions and each is done with
/// its first call, the state ends with update n + 1.
class State {
public:
    /// `abort` is checked after each step. If it returns true, the state ends.
    State(Condition abort, std::vector<Action> actions, std::function<void()> onCancel = {})
        : abort_(std::move(abort)), actions_(std::move(actions)), onCancel_(std::move(onCancel)) {}

    /// Returns true when the state is over.
    bool update();
    /// Called when an urgent state replaces this one. If the first action isn't done yet, calls
    /// `onCancel`, which can for example interrupt the cast of a skill.
    void cancel() const;

private:
    Condition abort_;
    std::vector<Action> actions_;
    std::function<void()> onCancel_;
    std::size_t current_ = 0;
};

/// Creates the states of one kind: a new one each time the AI chooses this factory.
class StateFactory {
public:
    virtual ~StateFactory() = default;

    /// Returns true if the state should start now. Not called for urgent states. Some factories
    /// count these calls, so calling this more or less often changes the game's balance.
    virtual bool isSelect() { return false; }
    virtual State execute() = 0;

    /// Only for urgent states. True when the order's purpose is fulfilled, for example after the
    /// first shot. The state may then continue, but if it is interrupted, it isn't resumed.
    bool isDone = false;
};

using StateList = std::vector<std::shared_ptr<StateFactory>>;

class AIManager {
public:
    /// Chooses the first state at once.
    explicit AIManager(StateList states);

    /// Adds a factory at position `index`, counted from 0. With `change`, a new state is chosen at
    /// once. Not used by the game yet.
    void addState(std::shared_ptr<StateFactory> state, bool change = true, std::size_t index = 0);

    void update();
    /// With `clear`, starts the state at once and removes all waiting ones. Without it, the state
    /// waits until the current one is over.
    void addUrgentState(std::shared_ptr<StateFactory> state, bool clear = true);
    void clearUrgentStates() { urgentStatesArray_.clear(); }
    /// Returns true if `state` has created the current state.
    bool isIn(const std::shared_ptr<StateFactory>& state) const {
        return currentState_ && state && urgentState_ == state;
    }
    /// Called when another AI takes over the unit for a while. An urgent state continues when this
    /// AI returns. Any other state would be outdated by then, so it is dropped. Its `onCancel`
    /// isn't called, so that a cast that has begun still takes effect. `isWalking` tells whether
    /// the unit is walking now.
    void suspend(bool isWalking);
    /// Returns true if the AI will continue an urgent walk when it returns. Otherwise the unit
    /// stands first.
    bool isWalking() const { return isWalking_; }

private:
    void changeState();
    void selectAmong(std::size_t count);

    StateList statesArray_;
    StateList urgentStatesArray_;
    std::shared_ptr<State> currentState_;
    std::shared_ptr<StateFactory> urgentState_;  // creator of the current state, if that is urgent
    std::size_t higherStates_ = 0;  // number of factories that can replace the current state
    bool isWalking_ = false;
};

}  // namespace ravel
