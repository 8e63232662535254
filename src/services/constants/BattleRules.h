// Distances and team numbers that are used throughout a battle.
#pragma once

namespace ravel {

/// The distance between two fighters in melee. If they stood nearer, their faces would overlap.
inline constexpr float MELEE_DISTANCE = 46;
/// A unit that is nearer than this to its destination has arrived. The value must exceed half the
/// longest step, and 14.2, the largest distance from a destination to the centre of its cell.
/// Otherwise units would start and stop running for ever.
inline constexpr float MIN_MOVE_DIST = 15;
/// The largest zoom in a battle. Figures have two pixels per unit, so they blur beyond it.
inline constexpr float MAX_SCALE = 2;

inline constexpr int TEAM_ENEMY = 0;
inline constexpr int TEAM_PLAYER = 1;

}  // namespace ravel
