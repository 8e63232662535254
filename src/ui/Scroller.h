// A window on a strip or a column that is longer than it. The content follows a finger, glides on,
// gives way at its ends and eases back; the wheel moves it, too. What is in it can be tapped as
// ever: a touch becomes the scroller's alone once it has gone some way along the axis.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/Momentum.h"

namespace ravel {

enum class Axis { X, Y };

class Scroller final : public Scoped<Container> {
public:
    /// The window lies around its origin.
    Scroller(Game& game, Vec2 size, Axis axis);

    /// Its origin is the window's upper left corner when it is scrolled to the beginning.
    const Ref<Group> content;

    /// What fits lies in the middle of the window, not at its beginning.
    bool isCentred = false;
    /// It gives way at its ends. Otherwise it stops there, glides further on its way, and not at
    /// all after a touch that was cancelled.
    bool isElastic = true;
    /// How far from its side of the window either end may be pulled, and stay. What still leaves so
    /// much of the window free doesn't move at all.
    float pullIn = 0;
    /// How far the content reaches along the axis.
    void setLength(float length);
    /// The same while the player looks on: the content glides to its new place.
    void changeLength(float length);
    void setSize(Vec2 size);

    /// How much of the content has gone by: from 0, or less where it is centred, to `maxOffset`,
    /// and beyond both where it is pulled in or gives way.
    float offset() const { return offset_; }
    float maxOffset() const;
    // While a finger is on the content, only what that finger presses can make it glide. So all
    // other code may ask for a glide whenever it likes, even in every frame.

    /// Bring that place along the content to the window's middle, as nearly as the ends allow.
    void jumpTo(float place);
    void glideTo(float place);
    /// Glides no farther than it takes to see all of what is so wide around that place: so a finger
    /// that has tapped on it and taps again finds it there.
    void reveal(float place, float width);
    /// As `glideTo`, but in so much time, so that the player sees what lies on the way. A finger
    /// stops it.
    void slideTo(float place, Duration time);
    /// Leaves the finger that is on it to other code: a tray that lifts a card out of it, say.
    void letGo();

private:
    bool eventTouch(const Touch& touch);
    void follow(const Touch& touch);
    void step();
    /// Begins a glide there, unless a finger keeps the content where it is.
    void seek(float offset);
    void approach();
    void setOffset(float offset);
    float minOffset() const;
    /// How much has gone by when that place lies in the middle.
    float offsetAt(float place) const;
    float along(Vec2 vector) const { return axis_ == Axis::X ? vector.x : vector.y; }
    float limited(float offset) const;
    /// The same, and with both ends at their sides.
    float filling(float offset) const { return std::clamp(offset, minOffset(), maxOffset()); }
    float overshoot() const { return offset_ - limited(offset_); }

    Game& game_;
    Axis axis_;
    Ref<Node> catcher_;
    float length_ = 0;
    float offset_ = 0;
    /// In a frame. Under a finger: the way that it has gone since the last one.
    float speed_ = 0;
    bool isGliding_ = false;
    Handle sliding_;
    std::optional<float> goal_;
    std::optional<int> finger_;
    Vec2 fingerPlace_;
    Momentum momentum_{5};
};

}  // namespace ravel
