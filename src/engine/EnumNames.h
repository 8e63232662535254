// Converts names from data files and saves to enum values. The list of names has the order of the
// enum.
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
