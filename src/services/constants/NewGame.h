// What the build and a new game begin with.
#pragma once

namespace ravel {

inline constexpr int BUILD_ID = 721;

/// Where a new game begins. It is a lesson, and so an exception to some rules.
inline constexpr const char* FIRST_LEVEL = "level1";
/// Enough to try out what gems buy, too few to skip the first chapter.
inline constexpr int START_GEMS_COUNT = 50;

}  // namespace ravel
