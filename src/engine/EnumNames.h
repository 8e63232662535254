// How data and saves name the values of an enum: a list of names, in the order of the enum.
#pragma once

#include <algorithm>
#include <optional>
#include <string_view>

namespace ravel {

template <class Enum>
std::optional<Enum> enumByName(const auto& names, std::string_view name) {
    const auto found = std::ranges::find(names, name);
    if (found == std::ranges::end(names)) return std::nullopt;
    return static_cast<Enum>(found - std::ranges::begin(names));
}

}  // namespace ravel
