// What is drawn larger on a phone. Everything is laid out in units, of which a tablet and a phone
// show as many from top to bottom; but the phone is half as high, and thumbs are as thick as ever.
#pragma once

#include "engine/ScreenGeometry.h"

namespace ravel {

/// Only phones have a screen so much wider than it is high.
inline bool isPhone(const ScreenGeometry& screen) { return screen.defaultScaleMax > 1.45F; }

/// Whether there is room for anything beside the design area.
inline bool hasSides(const ScreenGeometry& screen) { return screen.INDENT >= 10; }

/// How large the counters and buttons of a battle are. Where they lie over the field and nothing is
/// beside it, they are small.
inline float displayScale(const ScreenGeometry& screen) { return hasSides(screen) ? 1 : 0.5F; }

/// How large to draw what stands alone on the screen, such as a window, and is `height` units high:
/// on a phone as large as a thumb wants it, if there is room for that.
inline float thumbScale(const ScreenGeometry& screen, float height = 0) {
    constexpr float WANTED = 1.3F, MARGIN = 10;
    if (!isPhone(screen)) return 1;
    return std::clamp((GH - 2 * MARGIN) / std::max(1.F, height), 1.F, WANTED);
}

}  // namespace ravel
