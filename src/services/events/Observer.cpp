#include "services/events/Observer.h"

namespace ravel {

Handle Observer::addFactListener(Scope& scope, const NamedEvent& event,
                                 std::function<void(const Facts*)> listener) {
    return channels_[event.name].signal.connect(
        scope, [listener = std::move(listener)](const Message& message) {
            if (!message.data) return listener(nullptr);
            const Facts facts = message.facts(message.data);
            listener(&facts);
        });
}

Signal<const Observer::Message&>& Observer::channel(std::string_view name, std::type_index type) {
    Channel& channel = channels_[name];
    if (channel.type.value_or(type) != type)
        throw std::logic_error("Two events are called " + std::string(name));
    channel.type = type;
    return channel.signal;
}

void Observer::dispatch(std::string_view name, std::type_index type, const Message& message) {
    if (channels_.contains(name)) channel(name, type).emit(message);
}

}  // namespace ravel
