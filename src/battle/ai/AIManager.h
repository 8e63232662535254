// A unit's will. It holds state factories, the most urgent first, and a queue of orders; once a
// tick it lets a more urgent factory take over and then runs one step of the current state. The
// counting is the game's balance: every action takes a whole update, and factories count how often
// they are asked.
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
    /// To be called when an order replaces the state. `onCancel` is called only if the first action
    /// is still going on; that is how a cast is broken off.
    void cancel() const;

private:
    Condition abort_;
    std::vector<Action> actions_;
    std::function<void()> onCancel_;
    std::size_t head_ = 0;
};

class StateFactory {
public:
    virtual ~StateFactory() = default;

    /// Whether it wants to start now. Orders are never asked.
    virtual bool isSelect() { return false; }
    virtual State execute() = 0;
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
    /// With `clear` the order starts inside this call and drops those that wait; without, it waits.
    void addUrgentState(std::shared_ptr<StateFactory> order, bool clear = true);
    void clearUrgentStates() { urgentStatesArray_.clear(); }
    /// An order to be carried out, at once. If another one, such as a stun, breaks it off, it
    /// begins anew afterwards. Only the next task ends it early.
    void setTask(std::shared_ptr<StateFactory> task);
    /// Whether it is carrying out that order now.
    bool isFollowing(const std::shared_ptr<StateFactory>& order) const {
        return currentState_ && order && order_ == order;
    }
    /// Another will takes the unit over for a while. An order goes on where it was on this one's
    /// return; what it had chosen by itself would be stale by then and is dropped, not cancelled:
    /// of a cast, whatever is on its way still comes. `isWalking`: the unit, at this moment.
    void rest(bool isWalking);
    /// Whether it goes on in the middle of an ordered walk. Otherwise it begins by standing.
    bool isWalking() const { return isWalking_; }

private:
    void changeState();
    void selectAmong(std::size_t count);

    StateList statesArray_;
    StateList urgentStatesArray_;
    std::shared_ptr<StateFactory> task_;  // until it is done
    std::shared_ptr<State> currentState_;
    std::shared_ptr<StateFactory> order_;  // that the current state came from, if it came from one
    std::size_t rank_ = 0;                 // how many factories may take over from it
    bool isWalking_ = false;
};

}  // namespace ravel
