// Lenient reading of saves: a file on the player's device may be old, damaged or edited, so what is
// missing or of the wrong type gives way to a default. Slow to compile: include it in .cpp files.
#pragma once

#include <limits>
#include <nlohmann/json.hpp>

namespace ravel {

using Json = nlohmann::json;

/// The member of an object; null if there is none, or if `object` is none.
inline const Json& member(const Json& object, std::string_view key) {
    static const Json NOTHING;
    const auto found = object.find(key);
    return found == object.end() ? NOTHING : *found;
}

/// The entries of the list at `key`; none if it is no list.
inline const Json::array_t& entries(const Json& object, std::string_view key) {
    static const Json::array_t NONE;
    const Json& list = member(object, key);
    return list.is_array() ? list.get_ref<const Json::array_t&>() : NONE;
}

/// Whether the list at `key` is there and empty. One that is missing or can't be read doesn't
/// count.
inline bool isEmptyList(const Json& object, std::string_view key) {
    const Json& list = member(object, key);
    return list.is_array() && list.empty();
}

/// The keys and values of the object at `key`; none if it is no object.
inline const Json::object_t& members(const Json& object, std::string_view key) {
    static const Json::object_t NONE;
    const Json& value = member(object, key);
    return value.is_object() ? value.get_ref<const Json::object_t&>() : NONE;
}

/// The texts in the list at `key`.
inline std::vector<std::string> textsAt(const Json& object, std::string_view key) {
    std::vector<std::string> texts;
    for (const Json& entry : entries(object, key)) {
        if (entry.is_string()) texts.push_back(entry.get<std::string>());
    }
    return texts;
}

/// A bool, number or std::string.
template <class T>
T valueOr(const Json& value, T fallback) {
    if constexpr (std::is_same_v<T, bool>) {
        return value.is_boolean() ? value.get<T>() : fallback;
    } else if constexpr (std::is_arithmetic_v<T>) {
        // Half of the range, so that a hostile number can't make a later sum overflow.
        const auto limit = static_cast<double>(std::numeric_limits<T>::max() / 2);
        if (!value.is_number()) return fallback;
        return static_cast<T>(
            std::clamp(value.get<double>(), std::is_signed_v<T> ? -limit : 0, limit));
    } else {
        return value.is_string() ? value.get<T>() : fallback;
    }
}

template <class T>
T valueOr(const Json& object, std::string_view key, T fallback) {
    return valueOr(member(object, key), std::move(fallback));
}

/// The object at `key`, to write into; whatever else stood there is replaced by an empty one.
inline Json& objectAt(Json& object, std::string_view key) {
    Json& value = object[key];
    if (!value.is_object()) value = Json::object();
    return value;
}

}  // namespace ravel
