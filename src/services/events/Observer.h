// The event bus, through which parts of the game send news to each other. The events are defined in
// the other headers of this folder. Some of them have no listener yet.
#pragma once

#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <variant>

#include "engine/Task.h"

namespace ravel {

/// An event: its name and the type of its data, if it has any.
template <class... Data>
struct Event {
    std::string_view name;
};

/// A value in an event's data that quests can compare. A function `factsOf` for the type of data
/// returns its facts.
struct Fact {
    std::string_view name;
    std::variant<int, std::string> value;

    friend bool operator==(const Fact&, const Fact&) = default;
};
using Facts = std::vector<Fact>;

/// The name of the fact if an event's data is only a text. It is empty, because such data has no
/// named fields.
inline constexpr std::string_view BARE_NAME{};
inline Facts factsOf(const std::string& name) { return {{BARE_NAME, name}}; }

/// An event that data files can refer to by its name; see `eventByName`.
struct NamedEvent {
    std::string_view name;
    Facts facts{};  ///< what a filter can compare; the values are blank and only show the type
};

class Observer {
public:
    /// Calls the listener for each event until the scope ends or the handle is cancelled.
    template <class Listener, class... Data>
    Handle addEventListener(Scope& scope, Event<Data...> event, Listener listener) {
        return channel(event.name, typeid(event))
            .connect(scope, [listener = std::move(listener)](
                                [[maybe_unused]] const Message& message) mutable {
                listener(*static_cast<Stored<Data>*>(message.data)...);
            });
    }

    /// For listeners whose event is named in a data file. `facts` is null if the event has no data,
    /// and empty if its data has no facts.
    Handle addFactListener(Scope& scope, const NamedEvent& event,
                           std::function<void(const Facts* facts)> listener);

    /// Calls each listener once, oldest first, before it returns. It leaves out listeners that are
    /// added or removed meanwhile.
    void dispatchEvent(Event<> event) { dispatch(event.name, typeid(event), {}); }

    template <class Data>
    void dispatchEvent(Event<Data> event, std::type_identity_t<Data> data) {
        const auto facts = []([[maybe_unused]] void* stored) -> Facts {
            if constexpr (requires(Stored<Data>& value) { factsOf(value); }) {
                return factsOf(*static_cast<Stored<Data>*>(stored));
            }
            return {};
        };
        dispatch(event.name, typeid(event), {const_cast<std::remove_cvref_t<Data>*>(&data), facts});
    }

    /// For tasks: waits until the event is sent with data that `filter` accepts. The task doesn't
    /// get the data, so a filter may also store what the task needs.
    template <class Filter, class... Data>
    Wait heard(Event<Data...> event, Filter filter) {
        return Wait([this, event, filter](Scope& waiting, const Callback& done) {
            addEventListener(waiting, event, [filter, done](auto&... data) {
                if (filter(data...)) done();
            });
        });
    }
    template <class... Data>
    Wait heard(Event<Data...> event) {
        return heard(event, [](auto&...) { return true; });
    }

private:
    /// Listeners may change data that is sent by reference, such as a unit. Data that is sent by
    /// value is constant, since all listeners share one copy.
    template <class Data>
    using Stored =
        std::conditional_t<std::is_reference_v<Data>, std::remove_reference_t<Data>, const Data>;

    struct Message {
        void* data = nullptr;
        Facts (*facts)(void* data) = nullptr;
    };

    struct Channel {
        Signal<const Message&> signal;
        std::optional<std::type_index> type{};  ///< empty if only data files have named the event
    };

    /// Throws if an event with another type of data has the same name.
    Signal<const Message&>& channel(std::string_view name, std::type_index type);
    void dispatch(std::string_view name, std::type_index type, const Message& message);

    std::unordered_map<std::string_view, Channel> channels_;
};

}  // namespace ravel
