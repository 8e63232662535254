/*
 * Keeps one channel for each event name and passes messages through it, checking that typed uses
 * of a name agree on the data type.
 */
#include "services/events/Observer.h"

namespace ravel {

Handle Observer::addFactListener(Scope& scope, const NamedEvent& event,
                                 std::function<void(const Facts*)> listener) {
    // Creates the channel if needed but sets no type; the first typed use does that.
    return channels_[event.name].signal.connect(
        scope, [listener = std::move(listener)](const Message& message) {
            if (!message.data) return listener(nullptr);
            const Facts facts = message.facts(message.data);
            // `facts` lives just for this call, so listeners must not keep the pointer.
            listener(&facts);
        });
}

Signal<const Observer::Message&>& Observer::channel(std::string_view name, std::type_index type) {
    Channel& channel = channels_[name];
    const bool isOtherEvent = channel.type && *channel.type != type;
    if (isOtherEvent) throw std::logic_error("Two events are called " + std::string(name));
    channel.type = type;
    return channel.signal;
}

void Observer::dispatch(std::string_view name, std::type_index type, const Message& message) {
    // Looking first avoids creating channels for events that nobody has listened to.
    const bool hadListeners = channels_.contains(name);
    if (hadListeners) channel(name, type).emit(message);
}

}  // namespace ravel
