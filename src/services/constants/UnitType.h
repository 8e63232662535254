// The families of units, as data, cards and quests name them.
#pragma once

#include <optional>
#include <string_view>

namespace ravel {

// clang-format off
enum class UnitType { NONE, WARRIOR, ARCHER, MAGE, ORK, ELF, FOREST, SEA, SPIDER, THING, BIST, MINOTAUR };
// clang-format on

/// As data writes it; NONE is the empty text.
std::string_view nameOf(UnitType type);
std::optional<UnitType> unitTypeByName(std::string_view name);

}  // namespace ravel
