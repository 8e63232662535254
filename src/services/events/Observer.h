// The event bus: how news gets from one corner of the game to another. A dispatch calls each
// listener that was subscribed when it began and still is when its turn comes, once, oldest first,
// and all have run when it returns. The events stand in the headers beside this. Some are sent
// though nothing in the game listens yet.
#pragma once

#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <variant>

#include "engine/Task.h"

namespace ravel {

/// The name of an event and the type of its data, if it has any.
template <class... Data>
struct Event {
    std::string_view name;
};

/// What quests may ask of an event's data. A type tells its facts through a function `factsOf`.
struct Fact {
    std::string_view name;
    std::variant<int, std::string> value;

    friend bool operator==(const Fact&, const Fact&) = default;
};
using Facts = std::vector<Fact>;

/// Data that is only a name is one fact, called this.
inline constexpr std::string_view BARE_NAME{};
inline Facts factsOf(const std::string& name) { return {{BARE_NAME, name}}; }

/// An event that data may name; see `eventByName`.
struct NamedEvent {
    std::string_view name;
    Facts facts{};  ///< with blank values: what a filter may ask for, and as which type
};

class Observer {
public:
    /// Listens until the scope ends or the handle is cancelled.
    template <class Listener, class... Data>
    Handle addEventListener(Scope& scope, Event<Data...> event, Listener listener) {
        return channel(event.name, typeid(event))
            .connect(scope, [listener = std::move(listener)](
                                [[maybe_unused]] const Message& message) mutable {
                listener(*static_cast<Stored<Data>*>(message.data)...);
            });
    }

    /// For listeners that data names. `facts` is null for an event without data, and empty if its
    /// data has none.
    Handle addFactListener(Scope& scope, const NamedEvent& event,
                           std::function<void(const Facts* facts)> listener);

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

    /// For tasks: until the event is sent with data that `filter` accepts.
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
    /// What is sent by reference, such as a unit, listeners may change. What is sent by value they
    /// may not, since all of them share the one copy.
    template <class Data>
    using Stored =
        std::conditional_t<std::is_reference_v<Data>, std::remove_reference_t<Data>, const Data>;

    struct Message {
        void* data = nullptr;
        Facts (*facts)(void* data) = nullptr;
    };

    struct Channel {
        Signal<const Message&> signal;
        std::optional<std::type_index> type{};  ///< none while only data has named the event
    };

    /// Throws if the name belongs to an event with other data.
    Signal<const Message&>& channel(std::string_view name, std::type_index type);
    void dispatch(std::string_view name, std::type_index type, const Message& message);

    std::unordered_map<std::string_view, Channel> channels_;
};

}  // namespace ravel
