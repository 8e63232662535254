// Sizes that depend on the screen. A phone shows as many units from top to bottom as a tablet, but
// on half the height, so buttons would be too small for a thumb if they weren't enlarged.
#pragma once

#include "engine/ScreenGeometry.h"

namespace ravel {

/// Phones have such a wide screen. A few monitors do as well, and then count as phones.
inline bool isPhone(const ScreenGeometry& screen) { return screen.defaultScaleMax > 1.45F; }

/// True if something is visible beside the design area.
inline bool hasSides(const ScreenGeometry& screen) { return screen.INDENT >= 10; }

/// Scale of the counters and buttons in a battle. They are smaller on 4:3 screens, where they cover
/// the field.
inline float displayScale(const ScreenGeometry& screen) { return hasSides(screen) ? 1 : 0.5F; }

/// Scale for a single object on the screen, such as a window, that is `height` units high. On a
/// phone it is enlarged for the thumb, as far as there is room.
inline float thumbScale(const ScreenGeometry& screen, float height = 0) {
    constexpr float WANTED = 1.3F, MARGIN = 10;
    if (!isPhone(screen)) return 1;
    return std::clamp((GH - 2 * MARGIN) / std::max(1.F, height), 1.F, WANTED);
}

}  // namespace ravel
