#include "model/quests/Quest.h"

#include "services/events/QuestEvents.h"

namespace ravel {

void taskEvent(Scope& scope, Observer& observer, const EventSpec& spec, Callback callBack) {
    const auto listening = std::make_shared<Handle>();
    *listening =
        observer.addFactListener(scope, spec.event,
                                 [&spec, listening, left = spec.count,
                                  callBack = std::move(callBack)](const Facts* facts) mutable {
                                     if (!spec.matches(facts) || --left > 0) return;
                                     listening->cancel();
                                     callBack();
                                 });
}

void taskCheck(Scope& scope, Observer& observer, const std::vector<EventSpec>& events,
               const Callback& callBack) {
    const auto left = std::make_shared<std::size_t>(events.size());
    for (const EventSpec& spec : events) {
        taskEvent(scope, observer, spec, [left, callBack] {
            if (--*left == 0) callBack();
        });
    }
}

Quest::Quest(Scope& parent, Observer& observer, const TaskDefinition& data, int count)
    : data(data), observer_(observer), count_(count), armed_(parent) {
    if (count_ >= data.maxCount) return;
    addSmallEvents();
    addResetEvents();
}

void Quest::addSmallEvents() {
    taskCheck(armed_, observer_, data.events, [this] { eventItDone(); });
}

void Quest::addResetEvents() {
    for (const EventSpec& spec : data.noEvents)
        taskEvent(armed_, observer_, spec, [this] { eventItFail(); });
    if (data.updateEvent) taskEvent(armed_, observer_, *data.updateEvent, [this] { eventReset(); });
}

void Quest::eventItDone() {
    if (isFail_) return;
    if (++count_ < data.maxCount) return addSmallEvents();
    armed_.clear();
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
    armed_.clear();
    addSmallEvents();
    addResetEvents();
}

}  // namespace ravel
