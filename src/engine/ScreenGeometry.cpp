#include "engine/ScreenGeometry.h"

namespace ravel {
namespace {

/// Width of the painted fields, relative to the design area.
constexpr float PAINTED_WIDTH = 1.334F;
/// Buttons are in the corners of the screen, where a notch covers less than in the middle of a
/// side. They keep this share of the notch's width free.
constexpr float SHARE_HIDDEN_IN_CORNER = 0.6F;

}  // namespace

ScreenGeometry ScreenGeometry::of(int width, int height, Rect insets) {
    ScreenGeometry screen;
    const float aspect = static_cast<float>(width) / static_cast<float>(std::max(1, height));
    screen.defaultScaleMax = std::max(1.F, aspect * GH / GW);
    screen.defaultScale = std::min(screen.defaultScaleMax, PAINTED_WIDTH);
    screen.GWS = GW * screen.defaultScaleMax;
    screen.INDENT = (screen.GWS - GW) / 2;
    screen.INDENT_MIN = (GW * screen.defaultScale - GW) / 2;

    const auto margin = [&](float hidden) {
        return std::ceil(hidden / screen.defaultScale) * SHARE_HIDDEN_IN_CORNER;
    };
    // A wide screen has rounded corners, so it needs a margin even without a notch.
    const float roundedCorner = std::floor(screen.INDENT / 2.5F);
    screen.SAFE_X = margin(std::max({insets.left, insets.right, roundedCorner}));
    screen.SAFE_Y = margin(std::max(insets.top, insets.bottom));
    return screen;
}

}  // namespace ravel
