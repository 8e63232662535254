// Where the heroes' portraits stand: in a row under the counters. What else is shown in a battle
// keeps clear of them. The forge does, too: change its fields/screens.py with them.
#pragma once

#include "ui/Sizes.h"

namespace ravel {

struct HeroRow {
    /// From the left edge of the safe area.
    Vec2 first;
    float step;
    float scale;

    static HeroRow on(const ScreenGeometry& screen) {
        if (hasSides(screen)) return {{70, 120}, 90, 1};
        return {{50, 70}, 70, 0.8F};
    }

    /// Of one portrait, about its place.
    static constexpr Rect PORTRAIT{-41, -40, 41, 54};
    /// Of the whole row, from the same edge.
    Rect area() const {
        constexpr float MOST = 3;
        return {0, first.y + scale * PORTRAIT.top,
                first.x + step * (MOST - 1) + scale * PORTRAIT.right,
                first.y + scale * PORTRAIT.bottom};
    }
};

}  // namespace ravel
