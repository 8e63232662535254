// Reads values from a save leniently: it may be old, damaged or edited, so a missing or wrong value
// is replaced by a default. Include this header only in .cpp files, since it is slow to compile.
#pragma once

#include <limits>
#include <nlohmann/json.hpp>

namespace ravel {

using Json = nlohmann::json;

/// Returns the member with this key; null if there is none, or if `object` isn't an object.
inline const Json& member(const Json& object, std::string_view key) {
    static const Json NOTHING;
    const auto found = object.find(key);
    return found == object.end() ? NOTHING : *found;
}

/// Returns the entries of the list at `key`; none if it isn't a list.
inline const Json::array_t& entries(const Json& object, std::string_view key) {
    static const Json::array_t NONE;
    const Json& list = member(object, key);
    return list.is_array() ? list.get_ref<const Json::array_t&>() : NONE;
}

/// True if there is an empty list at `key`; false if the list is missing or can't be read.
inline bool isEmptyList(const Json& object, std::string_view key) {
    const Json& list = member(object, key);
    return list.is_array() && list.empty();
}

/// Returns the keys and values of the object at `key`; none if it isn't an object.
inline const Json::object_t& members(const Json& object, std::string_view key) {
    static const Json::object_t NONE;
    const Json& value = member(object, key);
    return value.is_object() ? value.get_ref<const Json::object_t&>() : NONE;
}

/// Returns the texts in the list at `key`, without its other entries.
inline std::vector<std::string> textsAt(const Json& object, std::string_view key) {
    std::vector<std::string> texts;
    for (const Json& entry : entries(object, key)) {
        if (entry.is_string()) texts.push_back(entry.get<std::string>());
    }
    return texts;
}

/// `T` is bool, a number or std::string.
template <class T>
T valueOr(const Json& value, T fallback) {
    if constexpr (std::is_same_v<T, bool>) {
        return value.is_boolean() ? value.get<T>() : fallback;
    } else if constexpr (std::is_arithmetic_v<T>) {
        // Allows only half of the type's range, so that adding to a manipulated number can't
        // overflow.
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

/// Returns the object at `key` for writing. If there is anything else, an empty object replaces it.
inline Json& objectAt(Json& object, std::string_view key) {
    Json& value = object[key];
    if (!value.is_object()) value = Json::object();
    return value;
}

}  // namespace ravel
