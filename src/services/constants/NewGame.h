// The build number, and what a player has when a new game begins.
#pragma once

namespace ravel {

inline constexpr int BUILD_ID = 721;

/// The first level of a new game. It is a lesson, so some rules don't apply to it.
inline constexpr const char* FIRST_LEVEL = "level1";
/// Enough to try what gems can buy, but too few to skip the first chapter.
inline constexpr int START_GEMS_COUNT = 50;

}  // namespace ravel
