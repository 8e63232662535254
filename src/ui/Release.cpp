#include "ui/Release.h"

#include <utility>

namespace ravel {

void onRelease(Node& control, Callback callback) {
    control.isControl = true;
    control.swallowTouches();
    control.onTouch([callback = std::move(callback),
                     pressed = std::optional<Vec2>()](const Touch& touch) mutable {
        if (touch.isBegan()) pressed = touch.start;
        if (!touch.isOver()) return true;
        // It isn't told of a finger that is lifted elsewhere.
        const bool isMeant = std::exchange(pressed, std::nullopt) == touch.start;
        if (isMeant && touch.isEnded()) callback();
        return true;
    });
}

}  // namespace ravel
