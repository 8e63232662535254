/*
 * Turns game events into progress for one quest. The counters nest: taskEvent counts the matching
 * events of one spec, taskCheck waits until every spec is through, and each such round raises the
 * quest's count by one and starts the next. A restart drops the count and the listeners together,
 * so no half-finished round survives it.
 */
#include "model/quests/Quest.h"

#include "services/events/QuestEvents.h"

namespace ravel {

void taskEvent(Scope& scope, Observer& observer, const EventSpec& spec, Callback callBack) {
    const auto listener = std::make_shared<Handle>();
    auto onEvent = [&spec, listener, left = spec.count,
                    callBack = std::move(callBack)](const Facts* facts) mutable {
        if (!spec.matches(facts)) return;
        --left;
        if (left > 0) return;
        listener->cancel();
        callBack();
    };
    *listener = observer.addFactListener(scope, spec.event, std::move(onEvent));
}

void taskCheck(Scope& scope, Observer& observer, const std::vector<EventSpec>& events,
               const Callback& callBack) {
    // Shared by the callbacks of all specs, so that whichever finishes last sees zero. An empty
    // list never calls back.
    const auto left = std::make_shared<std::size_t>(events.size());
    for (const EventSpec& spec : events) {
        taskEvent(scope, observer, spec, [left, callBack] {
            --*left;
            if (*left == 0) callBack();
        });
    }
}

Quest::Quest(Scope& parent, Observer& observer, const TaskDefinition& data, int count)
    : data(data), observer_(observer), count_(count), listeners_(parent) {
    // A quest that is restored as finished needs no listeners, and doesn't send TASK_DONE again.
    if (count_ >= data.maxCount) return;
    addSmallEvents();
    addResetEvents();
}

void Quest::addSmallEvents() {
    taskCheck(listeners_, observer_, data.events, [this] { eventItDone(); });
}

void Quest::addResetEvents() {
    for (const EventSpec& spec : data.noEvents)
        taskEvent(listeners_, observer_, spec, [this] { eventItFail(); });
    if (data.updateEvent)
        taskEvent(listeners_, observer_, *data.updateEvent, [this] { eventReset(); });
}

void Quest::eventItDone() {
    // While a failed quest waits for `updateEvent`, a completed round counts nothing and starts no
    // new one; eventReset does that.
    if (isFail_) return;
    ++count_;
    if (count_ < data.maxCount) return addSmallEvents();
    // Also ends the fail and restart listeners, so that a finished quest can't lose its count
    // before it is claimed.
    listeners_.clear();
    observer_.dispatchEvent(TASK_DONE, data.name);
}

void Quest::eventItFail() {
    isFail_ = true;
    count_ = 0;
    if (!data.updateEvent) eventReset();
}

void Quest::eventReset() {
    isFail_ = false;
    count_ = 0;
    listeners_.clear();
    addSmallEvents();
    addResetEvents();
}

}  // namespace ravel
