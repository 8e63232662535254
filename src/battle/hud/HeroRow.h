// Position of the heroes' portraits: a row below the counters. Other parts of the battle's display
// avoid this area. tools/forge/makers/fields/screens.py repeats these numbers, so change both.
#pragma once

#include "ui/Sizes.h"

namespace ravel {

struct HeroRow {
    /// Centre of the first portrait, measured from the left edge of the safe area.
    Vec2 first;
    float step;
    float scale;

    static HeroRow on(const ScreenGeometry& screen) {
        if (hasSides(screen)) return {{70, 120}, 90, 1};
        return {{50, 70}, 70, 0.8F};
    }

    /// Area of one portrait around its centre.
    static constexpr Rect PORTRAIT{-41, -40, 41, 54};
    /// Area of the whole row, measured from the left edge of the safe area.
    Rect area() const {
        constexpr float MOST = 3;
        return {0, first.y + scale * PORTRAIT.top,
                first.x + step * (MOST - 1) + scale * PORTRAIT.right,
                first.y + scale * PORTRAIT.bottom};
    }
};

}  // namespace ravel
