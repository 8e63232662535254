// Distances and sides that all of a battle agrees on, each with the reason for its value.
#pragma once

namespace ravel {

/// How far apart two fighters stand. Any nearer, and their faces overlap.
inline constexpr float MELEE_DISTANCE = 46;
/// Nearer than this counts as arrived. It exceeds half the longest step, and the 14.2 that the
/// middle of a cell can lie from a wanted point; with less a unit would run and stop for ever.
inline constexpr float MIN_MOVE_DIST = 15;
/// The largest zoom of a battle: figures have two pixels per unit and blur beyond it.
inline constexpr float MAX_SCALE = 2;

inline constexpr int TEAM_ENEMY = 0;
inline constexpr int TEAM_PLAYER = 1;

}  // namespace ravel
