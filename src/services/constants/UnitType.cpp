#include "services/constants/UnitType.h"

#include <algorithm>
#include <array>

namespace ravel {
namespace {

constexpr std::array<std::string_view, 12> UNIT_TYPES{"",       "WARRIOR", "ARCHER", "MAGE",
                                                      "ORK",    "ELF",     "FOREST", "SEA",
                                                      "SPIDER", "THING",   "BIST",   "MINOTAUR"};

}  // namespace

std::string_view nameOf(UnitType type) { return UNIT_TYPES[static_cast<std::size_t>(type)]; }

std::optional<UnitType> unitTypeByName(std::string_view name) {
    const auto* found = std::find(UNIT_TYPES.begin(), UNIT_TYPES.end(), name);
    if (found == UNIT_TYPES.end()) return std::nullopt;
    return static_cast<UnitType>(found - UNIT_TYPES.begin());
}

}  // namespace ravel
