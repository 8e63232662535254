// Lets one finger pan a group and two, or the wheel, zoom it, so that its content always covers the
// screen, whatever its size, and passes the touches of a lone finger on to the game. It hears what
// the group's children don't take.
#pragma once

#include <map>

#include "model/Game.h"
#include "ui/Momentum.h"

namespace ravel {

class PinchZoom {
public:
    struct Limits {
        Rect content;        ///< in the group's own units
        float maxScale = 1;  ///< for fingers and the wheel
        float glide = 0.9F;  ///< what is left of its speed after a frame
    };

    /// Its owner must keep it as long as the group is shown, even if `scope` ends before: until
    /// then it fits the group to each new size of the screen. The group's parent must stand on the
    /// screen unmoved.
    PinchZoom(Game& game, Scope& scope, Ref<Group> view, Limits limits);

    /// The phases of a lone finger, on the screen. The end of a drag that has moved the view comes
    /// as cancelled.
    Signal<const Touch&> relay;

    /// The player takes the view in hand: a finger comes down on it or drags, or the wheel turns.
    Signal<> taken;

    /// Calls back at a tap on that object of the view. A drag or a pinch may begin on it as well.
    /// Of several under the finger, the topmost is meant, unless another `isPreferred`. A tap that
    /// stops a glide means none.
    void addListener(Scope& scope, Node& object, Callback onTap, bool isPreferred = false);

    /// While a token is held the view neither pans nor zooms, and nothing is relayed.
    [[nodiscard]] Token suspend();
    /// For dragging something else than the view, which is suspended meanwhile: `listener` alone
    /// hears the rest of that finger's touch, also over buttons, unless the scope ends first. One
    /// finger at a time: false if one is captured already, or if this one is gone.
    bool capture(Scope& scope, int id, std::function<void(const Touch&)> listener);
    /// Whether a finger that comes down there finds the view, and no button of the screen over it.
    bool isInReach(Vec2 onScreen) const;
    /// How the view lies where it is zoomed out all the way and shows the middle of its content.
    Affine widest() const;
    /// Puts `point` of the content in the middle of the screen, as nearly as the edges allow.
    void lookAt(Vec2 point, float scale);
    /// The same as a motion. Until it has arrived the view is suspended.
    Handle glideTo(Scope& scope, Vec2 point, float scale, Duration time,
                   Motion motion = {.ease = Ease::inOutCubic});

private:
    bool eventTouch(const Touch& touch);
    void land(const Touch& touch);
    void lift(const Touch& touch);
    void eventWheel(const Wheel& wheel);
    void follow(int id, Vec2 point);
    void glide();
    /// Moves the view back to where its content covers the whole screen.
    void stopAtLine();
    /// The least at which the content covers the screen.
    float covering() const;
    float limited(float scale) const;

    Game& game_;
    Ref<Group> view_;
    Limits limits_;
    std::map<int, Vec2> fingers_;
    Momentum momentum_{1};
    Vec2 speed_;
    Vec2 gripped_;          // where the view was when the first finger came down
    bool isMoved_ = false;  // by a drag or a pinch, so the game hears "cancelled" at the end
    bool isTap_ = false;    // still one finger alone that has hardly left its place
    Callback tapped_;       // of the object that the first finger came down on
    bool isPreferred_ = false;
    Hold suspended_;
    Ref<Node> captor_;
};

}  // namespace ravel
