// The painted world, to pan and zoom. What stands on it goes into `view`, in units from its upper
// left corner. Tiles are large, so only those near the screen are loaded and drawn.
#pragma once

#include "ui/PinchZoom.h"

namespace ravel {

class PaintedMap {
public:
    static constexpr Vec2 SIZE{5120, 2304};

    /// It lasts as long as the scope; `parent` must lie unmoved on the stage.
    PaintedMap(Game& game, Scope& scope, Group& parent);

    const Ref<Group> view;
    PinchZoom zoom;

    /// Puts that point into the middle of the screen at once.
    void lookAt(Vec2 point, float scale = 1);
    /// Glides there in so many milliseconds, and brings the map to its full size. Whoever takes the
    /// map in hand ends this glide and all that are still to come.
    void goToPoint(Vec2 point, int time, int delay = 0);
    bool isGliding() const { return glide_.isActive(); }

private:
    void glideTo(Vec2 point, int time);
    void showNearTiles();

    Game& game_;
    Scope gliding_;
    Handle glide_;
    std::vector<Ref<Image>> tiles_;
};

}  // namespace ravel
