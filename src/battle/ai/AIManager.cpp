/*
 * Runs a unit's behaviour tick by tick. The update of the manager asks the factories ahead of the
 * current one, runs one step of the state and picks a successor when it is over. changeState takes
 * the oldest waiting urgent factory first; without one, selectAmong asks the ordinary factories in
 * list order. Both leave in higherStates_ how many factories may still interrupt.
 */
#include "battle/ai/AIManager.h"

#include <utility>

namespace ravel {

bool State::update() {
    if (current_ == actions_.size()) return true;
    if (actions_[current_]()) ++current_;
    return abort_ && abort_();
}

void State::cancel() const {
    const bool isInFirstAction = current_ == 0;
    if (isInFirstAction && onCancel_) onCancel_();
}

AIManager::AIManager(StateList states) : statesArray_(std::move(states)) { changeState(); }

void AIManager::addState(std::shared_ptr<StateFactory> state, bool change, std::size_t index) {
    statesArray_.insert(statesArray_.begin() + static_cast<std::ptrdiff_t>(index),
                        std::move(state));
    // An insertion at or before the current factory shifts it: with higherStates_ 2 and index 2,
    // the new factory may interrupt too, so the number becomes 3.
    if (!urgentState_ && index <= higherStates_) ++higherStates_;
    if (change) changeState();
}

void AIManager::update() {
    if (!currentState_) return changeState();
    selectAmong(higherStates_);
    // The update may add an urgent state, which replaces the current state and its factory. These
    // copies keep both alive until the update returns, because its actions use them.
    const std::shared_ptr<State> running = currentState_;
    const std::shared_ptr<StateFactory> keepsFactoryAlive = urgentState_;
    const bool isOver = running->update();
    // If the state was replaced during its own step, isOver speaks of the old one and must not end
    // its successor.
    const bool isReplaced = running != currentState_;
    if (!isOver || isReplaced) return;
    // Without this reset, changeState would cancel a state that is already over, or keep it if no
    // factory wants to start.
    currentState_.reset();
    changeState();
}

void AIManager::addUrgentState(std::shared_ptr<StateFactory> state, bool clear) {
    if (clear) clearUrgentStates();
    urgentStatesArray_.push_back(std::move(state));
    if (clear) changeState();
}

void AIManager::suspend(bool isWalking) {
    if (!urgentState_) currentState_.reset();
    isWalking_ = isWalking && currentState_;
}

void AIManager::changeState() {
    if (urgentStatesArray_.empty()) return selectAmong(statesArray_.size());
    const std::shared_ptr<StateFactory> next = urgentStatesArray_.front();
    urgentStatesArray_.erase(urgentStatesArray_.begin());
    const std::shared_ptr<State> replaced = std::move(currentState_);
    // Cancelled before execute runs, so that the old state's clean-up can't disturb the new state.
    if (replaced) replaced->cancel();
    currentState_ = std::make_shared<State>(next->execute());
    urgentState_ = next;
    higherStates_ = 0;
}

void AIManager::selectAmong(std::size_t count) {
    for (std::size_t i = 0; i < count; ++i) {
        if (!statesArray_[i]->isSelect()) continue;
        currentState_ = std::make_shared<State>(statesArray_[i]->execute());
        urgentState_.reset();
        // With i = 3, the next tick asks factories 0 to 2. The current one isn't asked, so it
        // doesn't restart itself.
        higherStates_ = i;
        return;
    }
}

}  // namespace ravel
