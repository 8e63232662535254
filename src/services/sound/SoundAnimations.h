// The sounds that belong to a figure's clip rather than to anything that the unit does.
#pragma once

#include <string_view>

#include "services/constants/Clips.h"

namespace ravel {

/// The id that a unit of that type plays when it switches to the clip; empty for most.
constexpr std::string_view soundOfClip(int unitType, std::string_view clip) {
    // Levels 1 to 10 of a tower's line are numbered in a row; level 11 stands apart.
    const auto isOfLine = [&](int first) {
        return (unitType >= first && unitType < first + 10) || unitType == first + 101;
    };
    if (clip != ANIM_ATTACK2) return {};
    if (isOfLine(170)) return "mage_attack";
    return isOfLine(180) ? "healer_attack" : "";
}

}  // namespace ravel
