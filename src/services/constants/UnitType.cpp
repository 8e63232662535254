/*
 * Converts unit categories to their names in data and back, with one table for both directions.
 */
#include "services/constants/UnitType.h"

#include <array>

#include "engine/EnumNames.h"

namespace ravel {
namespace {

// `nameOf` uses the enum value as the index, so the order must match `UnitType`: SPIDER is 8, as
// in the enum.
constexpr std::array<std::string_view, 12> UNIT_TYPES{"",       "WARRIOR", "ARCHER", "MAGE",
                                                      "ORK",    "ELF",     "FOREST", "SEA",
                                                      "SPIDER", "THING",   "BIST",   "MINOTAUR"};

}  // namespace

std::string_view nameOf(UnitType type) { return UNIT_TYPES[static_cast<std::size_t>(type)]; }

std::optional<UnitType> unitTypeByName(std::string_view name) {
    return enumByName<UnitType>(UNIT_TYPES, name);
}

}  // namespace ravel
