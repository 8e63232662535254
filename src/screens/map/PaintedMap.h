// The painted ground of the map, which pans and zooms. `view` contains everything that stands on
// it, in units from its upper left corner. The tiles are large, so only those near the screen are
// loaded and drawn.
#pragma once

#include "ui/PinchZoom.h"

namespace ravel {

class PaintedMap {
public:
    static constexpr Vec2 SIZE{5120, 2304};

    /// The map ends with the scope. `parent` must not move on the stage.
    PaintedMap(Game& game, Scope& scope, Group& parent);

    const Ref<Group> view;
    PinchZoom zoom;

    /// Moves `point` to the middle of the screen, or as near as the edges allow, at once.
    void lookAt(Vec2 point, float scale = 1);
    /// Glides until `point` is in the middle of the screen and the map isn't zoomed any more. The
    /// glide starts after `delay` milliseconds and takes `time` milliseconds. If the player moves
    /// the map, this glide and all others that haven't started yet are cancelled.
    void goToPoint(Vec2 point, int time, int delay = 0);
    bool isGliding() const { return glide_.isActive(); }
    /// True while the map glides or a finger drags it.
    bool isMoving() const { return isGliding() || zoom.isMoving(); }

private:
    void glideTo(Vec2 point, int time);
    void showNearTiles();

    Game& game_;
    Scope gliding_;
    Handle glide_;
    std::vector<Ref<Image>> tiles_;
};

}  // namespace ravel
