#include "engine/ScreenGeometry.h"

namespace ravel {

ScreenGeometry ScreenGeometry::of(int width, int height, Rect insets) {
    ScreenGeometry screen;
    const float aspect = static_cast<float>(width) / static_cast<float>(std::max(1, height));
    screen.defaultScaleMax = std::max(1.F, aspect * GH / GW);
    screen.defaultScale = std::min(screen.defaultScaleMax, 1.334F);
    screen.GWS = GW * screen.defaultScaleMax;
    screen.INDENT = (screen.GWS - GW) / 2;
    screen.INDENT_MIN = (GW * screen.defaultScale - GW) / 2;

    // Buttons stand in the corners, where a notch covers less than in the middle of a side. A wide
    // screen has rounded corners, so it needs a margin even without a notch.
    const auto margin = [&](float hidden) {
        return std::ceil(hidden / screen.defaultScale) * 0.6F;
    };
    screen.SAFE_X = margin(std::max({insets.left, insets.right, std::floor(screen.INDENT / 2.5F)}));
    screen.SAFE_Y = margin(std::max(insets.top, insets.bottom));
    return screen;
}

}  // namespace ravel
