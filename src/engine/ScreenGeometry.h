// The screen in units. Everything is laid out for 1024 x 768; a wider screen shows more at both
// sides, a narrower one has black bars above and below.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

inline constexpr float GW = 1024;
inline constexpr float GH = 768;
inline constexpr Vec2 SCREEN_CENTRE{GW / 2, GH / 2};
/// How far the painted fields reach beyond either side of the design area.
inline constexpr float X_INDENT = 171;

struct ScreenGeometry {
    /// For a display of `width` by `height` pixels; `insets` are the margins, in units, that
    /// notches hide.
    static ScreenGeometry of(int width, int height, Rect insets = {0, 0, 0, 0});

    float defaultScaleMax = 1;  ///< the aspect relative to 4:3
    float defaultScale = 1;     ///< the same, at most that of the painted fields
    float INDENT = 0;           ///< what is seen beside the design area, on each side
    float INDENT_MIN = 0;       ///< the same, at most what the fields have
    float GWS = GW;             ///< the whole width
    float SAFE_X = 0;           ///< what counters and buttons keep from the edges
    float SAFE_Y = 0;

    float left() const { return -INDENT; }
    float right() const { return GW + INDENT; }
    Rect visible() const { return {left(), 0, right(), GH}; }
};

}  // namespace ravel
