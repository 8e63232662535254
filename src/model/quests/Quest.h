// A quest on the board. It counts how often its goal is reached, and sends TASK_DONE after the last
// time. `data` must outlive it.
#pragma once

#include "model/quests/TaskDefinition.h"

namespace ravel {

/// Calls `callBack` once, after `spec.count` matching events. `spec` must outlive the scope.
void taskEvent(Scope& scope, Observer& observer, const EventSpec& spec, Callback callBack);
/// Calls `callBack` once, when all events have happened, in any order. They must outlive the scope.
void taskCheck(Scope& scope, Observer& observer, const std::vector<EventSpec>& events,
               const Callback& callBack);

class Quest {
public:
    Quest(Scope& parent, Observer& observer, const TaskDefinition& data, int count = 0);

    int count() const { return count_; }

    const TaskDefinition& data;
    std::int64_t timer = 0;  ///< set by the quest board: when the wait ends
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
