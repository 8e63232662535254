// The categories of units, such as archers and orcs, and their names in data, cards and quests.
#pragma once

#include <optional>
#include <string_view>

namespace ravel {

// clang-format off
enum class UnitType { NONE, WARRIOR, ARCHER, MAGE, ORK, ELF, FOREST, SEA, SPIDER, THING, BIST, MINOTAUR };
// clang-format on

/// The category's name in data; empty for NONE.
std::string_view nameOf(UnitType type);
std::optional<UnitType> unitTypeByName(std::string_view name);

}  // namespace ravel
