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

    /// Moves that point to the middle of the screen, without animation.
    void lookAt(Vec2 point, float scale = 1);
    /// Glides to that point in `time` milliseconds, and to the map's full size. If the player moves
    /// the map, this cancels the glide and all that are still to come.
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
