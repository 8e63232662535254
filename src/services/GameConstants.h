// Numbers and names that several parts of the game must agree on, each with the reason for its
// value. What concerns one unit, card or level stands in data/.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "engine/Color.h"

namespace ravel {

inline constexpr int BUILD_ID = 721;

/// Display frames a tick: figures are drawn for 30 a second.
inline constexpr int FPS_CONST = 1;

/// How far apart two fighters stand. Any nearer, and their faces overlap.
inline constexpr float MELEE_DISTANCE = 46;
/// Nearer than this counts as arrived. It exceeds half the longest step, and the 14.2 that the
/// middle of a cell can lie from a wanted point; with less a unit would run and stop for ever.
inline constexpr float MIN_MOVE_DIST = 15;
/// The largest zoom of a battle: figures have two pixels a unit and blur beyond it.
inline constexpr float MAX_SCALE = 2;

/// Where a new game begins. It is a lesson, and so an exception to some rules.
inline constexpr const char* FIRST_LEVEL = "level1";
/// Enough to try out what gems buy, too few to skip the first chapter.
inline constexpr int START_GEMS_COUNT = 50;

inline constexpr std::string_view ANIM_STAY = "stay";
inline constexpr std::string_view ANIM_RUN = "run";
inline constexpr std::string_view ANIM_DEATH = "death";
inline constexpr std::string_view ANIM_WAIT = "wait";
inline constexpr std::string_view ANIM_ATTACK1 = "melee";
inline constexpr std::string_view ANIM_ATTACK2 = "dist";
inline constexpr std::string_view ANIM_CAST = "cast";
inline constexpr std::string_view ANIM_CAST2 = "cast2";
inline constexpr std::string_view ANIM_CAST3 = "cast3";
/// A unit that plays one of these does not fall back to standing at its end.
inline constexpr std::array NOT_GO_STAY_ANIM{ANIM_STAY, ANIM_RUN, ANIM_DEATH};

/// The light and the brown of our letters, and the ink that outlines everything.
inline constexpr Color FONT_COLOR1 = Color::hex(0xfff6dc);
inline constexpr Color FONT_COLOR2 = Color::hex(0x5a3a22);
inline constexpr Color INK_COLOR = Color::hex(0x2a1a12);

inline constexpr int TEAM_ENEMY = 0;
inline constexpr int TEAM_PLAYER = 1;

// clang-format off
enum class UnitType { NONE, WARRIOR, ARCHER, MAGE, ORK, ELF, FOREST, SEA, SPIDER, THING, BIST, MINOTAUR };
// clang-format on

/// As data writes it; NONE is the empty text.
std::string_view nameOf(UnitType type);
std::optional<UnitType> unitTypeByName(std::string_view name);

/// Armour lessens PHYS, magic armour MAGIC, and nothing PURE.
enum class DamageType { PHYS, MAGIC, PURE };
/// Only skills and status effects care how a hit came.
enum class SubType { NONE, ARROW, POISON, RETURN };

}  // namespace ravel
