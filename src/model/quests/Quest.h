// A quest in a slot: counts how often its goal is met and sends TASK_DONE the last time. It listens
// as long as it lives; its definition must outlive it.
#pragma once

#include "model/quests/TaskDefinition.h"

namespace ravel {

/// Calls once, when the event has matched `spec.count` times. Specs must outlive the scope.
void taskEvent(Scope& scope, Observer& observer, const EventSpec& spec, Callback callBack);
/// Calls once, when all have happened, in any order.
void taskCheck(Scope& scope, Observer& observer, const std::vector<EventSpec>& events,
               const Callback& callBack);

class Quest {
public:
    Quest(Scope& parent, Observer& observer, const TaskDefinition& data, int count = 0);

    int count() const { return count_; }

    const TaskDefinition& data;
    std::int64_t timer = 0;  ///< the board's: when its wait ends
    bool isDone = false;     ///< the reward was claimed

private:
    void addSmallEvents();
    void addResetEvents();
    void eventItDone();
    void eventItFail();
    void eventReset();

    Observer& observer_;
    int count_;
    bool isFail_ = false;
    Scope listeners_;
};

}  // namespace ravel
