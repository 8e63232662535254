// A quest on the quest board, such as poisoning 50 orcs. It counts how often the player reaches its
// goal, and sends TASK_DONE when he has reached it often enough. `data` must exist longer than the
// quest.
#pragma once

#include "model/quests/TaskDefinition.h"

namespace ravel {

/// Calls `callBack` once, after `spec.count` matching events. `spec` must exist longer than the
/// scope.
void taskEvent(Scope& scope, Observer& observer, const EventSpec& spec, Callback callBack);
/// Calls `callBack` once, when all `events` have happened, in any order. The list must exist longer
/// than the scope.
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
    /// Listens until the player reaches the goal once more.
    void addSmallEvents();
    /// Listens for events that fail or restart the quest.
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
