// Lets the player pan a group with one finger, and zoom it with two fingers or the mouse wheel. The
// content always covers the whole screen. Touches of a single finger are also passed on to the
// game. Children of the group get touches first.
#pragma once

#include <map>

#include "model/Game.h"
#include "ui/Momentum.h"

namespace ravel {

class PinchZoom {
public:
    struct Limits {
        Rect content;        ///< area of the content, in the group's units
        float maxScale = 1;  ///< maximum for fingers and the mouse wheel
        float glide = 0.9F;  ///< share of the speed that is left after each frame of gliding
    };

    /// The owner must keep the PinchZoom as long as the group is shown, even if `scope` has ended,
    /// because it still adapts the group to changes of the screen's size. The parent of the group
    /// must have the coordinates of the screen.
    PinchZoom(Game& game, Scope& scope, Ref<Group> view, Limits limits);

    /// Touches of a single finger, in screen units. If the finger has moved the view, its touch
    /// ends as `Cancelled`.
    Signal<const Touch&> relay;

    /// Sent each time the player may be moving the view: a finger comes down or drags, or the mouse
    /// wheel turns.
    Signal<> taken;

    /// Calls back when `object`, a part of the view, is tapped. Panning and zooming can still begin
    /// on it. If several objects are under the finger, the topmost one is tapped, but one with
    /// `isPreferred` has priority. A tap that stops a gliding view doesn't count.
    void addListener(Scope& scope, Node& object, Callback onTap, bool isPreferred = false);

    /// While the token exists, the view can't be panned or zoomed, and touches aren't passed on.
    [[nodiscard]] Token suspend();
    /// For dragging an object over the view. `listener` gets the rest of this finger's touch, even
    /// over buttons, and the view doesn't move meanwhile. Returns false if another finger is
    /// already captured or this one was lifted.
    bool capture(Scope& scope, int id, std::function<void(const Touch&)> listener);
    /// True if a touch at this point would reach the view and no control in front of it.
    bool isInReach(Vec2 onScreen) const;
    /// The area of the content that the player can see by panning and zooming.
    const Rect& content() const { return limits_.content; }
    /// The view's transformation when it is zoomed out completely and centred.
    Affine widest() const;
    /// Moves `point` of the content to the middle of the screen, or as near as the edges allow.
    void lookAt(Vec2 point, float scale);
    /// Like `lookAt`, but animated. The player can't move the view until it has arrived.
    Handle glideTo(Scope& scope, Vec2 point, float scale, Duration time,
                   Motion motion = {.ease = Ease::inOutCubic});
    /// True while the view glides or a finger drags it. False if a pause has stopped the glide.
    bool isMoving() const;

private:
    bool eventTouch(const Touch& touch);
    void land(const Touch& touch);
    void lift(const Touch& touch);
    void eventWheel(const Wheel& wheel);
    void follow(int id, Vec2 point);
    void glide();
    /// Moves the view back if its content doesn't cover the whole screen.
    void stopAtLine();
    /// The smallest scale at which the content covers the screen.
    float smallestScale() const;
    float limited(float scale) const;

    Game& game_;
    Ref<Group> view_;
    Limits limits_;
    std::map<int, Vec2> fingers_;
    Momentum momentum_{1};
    Vec2 speed_;
    Vec2 gripped_;  // position of the view when the last finger came down
    // A drag or pinch has moved the view, so the touch will end as `Cancelled`.
    bool isMoved_ = false;
    bool isTap_ = false;  // only one finger is down, and it has hardly moved
    Callback tapped_;     // callback of the object under the first finger
    bool isPreferred_ = false;
    Hold suspended_;
    Handle glide_;
    int framesSinceStep_ = 0;  // since `glide_` has last moved the view
    Ref<Node> captor_;
};

}  // namespace ravel
