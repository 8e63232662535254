// The sounds that belong to a figure's clip rather than to anything that the unit does.
#pragma once

#include <string_view>

#include "services/constants/Clips.h"

namespace ravel {

/// The id that a unit of that type plays when it switches to the clip; empty for most.
constexpr std::string_view soundOfClip(int unitType, std::string_view clip) {
    // Levels 1 to 10 of a tower's line are numbered in a row; level 11 stands apart.
    const auto isOfLine = [&](int level1) {
        const int level11 = level1 + 101;
        return (unitType >= level1 && unitType < level1 + 10) || unitType == level11;
    };
    constexpr int FIRST_MAGE = 170;
    constexpr int FIRST_HEALER = 180;
    if (clip != ANIM_ATTACK2) return {};
    if (isOfLine(FIRST_MAGE)) return "mage_attack";
    return isOfLine(FIRST_HEALER) ? "healer_attack" : "";
}

}  // namespace ravel
