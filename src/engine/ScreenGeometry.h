// The screen in units. Layouts are designed for 1024 x 768. A wider screen shows more on both
// sides, up to 12:5; a narrower one has black bars above and below.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

inline constexpr float GW = 1024;
inline constexpr float GH = 768;
inline constexpr Vec2 SCREEN_CENTRE{GW / 2, GH / 2};
/// Width of the painted field on each side of the design area.
inline constexpr float X_INDENT = 171;

struct ScreenGeometry {
    /// Computes the geometry for a display of `width` x `height` pixels. `insets` are the margins,
    /// in units, that are hidden by notches.
    static ScreenGeometry of(int width, int height, Rect insets = {0, 0, 0, 0});

    float defaultScaleMax = 1;  ///< aspect ratio relative to 4:3
    float defaultScale = 1;     ///< like `defaultScaleMax`, but not wider than the painted fields
    float INDENT = 0;           ///< visible width on each side of the design area
    float INDENT_MIN = 0;       ///< like `INDENT`, but not wider than the painted fields
    float GWS = GW;             ///< total width
    float SAFE_X = 0;           ///< distance of counters and buttons from the screen's edges
    float SAFE_Y = 0;

    float left() const { return -INDENT; }
    float right() const { return GW + INDENT; }
    Rect visible() const { return {left(), 0, right(), GH}; }
};

}  // namespace ravel
