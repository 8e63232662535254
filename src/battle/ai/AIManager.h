// A unit's will. It chooses among its state factories, which stand in the order of their rank: once
// a tick it lets a higher one take over, and then runs one step of the current state. Whatever
// comes from outside, an order as well as a stun or a scene, is an urgent state: a factory that is
// not asked whether it wants to start, and that no other takes over from. The counting is the
// game's balance: every action takes a whole update, and factories count how often they are asked.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ravel {

/// One tick's work; answers true when it is done. It may keep a count of its own.
using Action = std::function<bool()>;
using Condition = std::function<bool()>;

/// Actions, one after the other. Each update runs one of them, so a state of n actions that are
/// done at once is over on update n + 1.
class State {
public:
    /// `abort` is asked after every action's step and ends the state if it holds.
    State(Condition abort, std::vector<Action> actions, std::function<void()> onCancel = {})
        : abort_(std::move(abort)), actions_(std::move(actions)), onCancel_(std::move(onCancel)) {}

    /// Answers true when the state is over.
    bool update();
    /// To be called when an urgent state replaces this one. `onCancel` is called only if the first
    /// action is still going on; that is how a cast is broken off.
    void cancel() const;

private:
    Condition abort_;
    std::vector<Action> actions_;
    std::function<void()> onCancel_;
    std::size_t current_ = 0;
};

/// Makes a new state each time that it is chosen.
class StateFactory {
public:
    virtual ~StateFactory() = default;

    /// Whether it wants to start now. Urgent ones are never asked.
    virtual bool isSelect() { return false; }
    virtual State execute() = 0;

    /// Of an urgent one: what it was for has been done. The state may go on, but whatever breaks it
    /// off now ends it for good.
    bool isDone = false;
};

using StateList = std::vector<std::shared_ptr<StateFactory>>;

class AIManager {
public:
    /// Makes its first choice at once.
    explicit AIManager(StateList states);

    /// Gives it one more factory, at that place from 0; with `change` it chooses anew at once. The
    /// game has no use for this yet.
    void addState(std::shared_ptr<StateFactory> state, bool change = true, std::size_t index = 0);

    void update();
    /// With `clear` it starts inside this call, and those that wait are dropped; without, it waits
    /// for the end of the current state.
    void addUrgentState(std::shared_ptr<StateFactory> state, bool clear = true);
    void clearUrgentStates() { urgentStatesArray_.clear(); }
    /// Whether the current state is that urgent one.
    bool isIn(const std::shared_ptr<StateFactory>& state) const {
        return currentState_ && state && urgentState_ == state;
    }
    /// Another will takes the unit over for a while. On this one's return an urgent state goes on
    /// where it was; what it had chosen by itself would be stale by then and is dropped, not
    /// cancelled: of a cast, whatever is on its way still comes. `isWalking`: the unit, at this
    /// moment.
    void suspend(bool isWalking);
    /// Whether it goes on in the middle of an urgent walk. Otherwise it begins by standing.
    bool isWalking() const { return isWalking_; }

private:
    void changeState();
    void selectAmong(std::size_t count);

    StateList statesArray_;
    StateList urgentStatesArray_;
    std::shared_ptr<State> currentState_;
    std::shared_ptr<StateFactory> urgentState_;  // that made the current state, if one did
    std::size_t higherStates_ = 0;               // how many factories may take over from it
    bool isWalking_ = false;
};

}  // namespace ravel
