// Sounds that belong to a clip of a figure, and not to anything that the unit does.
#pragma once

#include <string_view>

#include "services/constants/Clips.h"

namespace ravel {

/// The id of the sound that a unit of this type plays when it starts this clip; empty for most.
constexpr std::string_view soundOfClip(int unitType, std::string_view clip) {
    // The types of a tower's fighters follow one another from level 1 to 10; only level 11 is
    // elsewhere.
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
