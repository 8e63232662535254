/*
 * Delivers messages by event name and hands listeners a message's data as Facts, built anew for
 * each call.
 */
#include "services/Observer.h"

namespace ravel {

Handle Observer::addFactListener(Scope& scope, const NamedEvent& event,
                                 std::function<void(const Facts*)> listener) {
    Signal<const Message&>& signal = signals_[event.name];
    return signal.connect(scope, [listener = std::move(listener)](const Message& message) {
        if (!message.data) return listener(nullptr);
        // These Facts live only during this call, so a listener mustn't keep the pointer.
        const Facts facts = message.facts(message.data);
        listener(&facts);
    });
}

void Observer::dispatch(std::string_view name, const Message& message) {
    if (const auto found = signals_.find(name); found != signals_.end())
        found->second.emit(message);
}

}  // namespace ravel
