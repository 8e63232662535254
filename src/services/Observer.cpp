#include "services/Observer.h"

namespace ravel {

Handle Observer::addFactListener(Scope& scope, std::string_view name,
                                 std::function<void(const Facts*)> listener) {
    if (!signals_.contains(name)) {
        name = *namesFromData_.emplace_back(std::make_unique<std::string>(name));
    }
    return signals_[name].connect(scope, [listener = std::move(listener)](const Message& message) {
        if (!message.data) return listener(nullptr);
        const Facts facts = message.facts(message.data);
        listener(&facts);
    });
}

void Observer::dispatch(std::string_view name, const Message& message) {
    if (const auto found = signals_.find(name); found != signals_.end())
        found->second.emit(message);
}

}  // namespace ravel
