// A visible section of a longer strip or column. The content follows the finger, glides on, and
// springs back at its ends; the mouse wheel moves it as well. Objects in it can be tapped as usual:
// the scroller takes over a touch only after it has moved some distance along the axis.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/Momentum.h"

namespace ravel {

enum class Axis { X, Y };

class Scroller final : public Scoped<Container> {
public:
    /// Placed by the centre of the visible section.
    Scroller(Game& game, Vec2 size, Axis axis);

    /// The group for the content. Its origin is at the upper left corner of the visible section
    /// when scrolled to the beginning.
    const Ref<Group> content;

    /// If the content is shorter than the section, it is centred instead of starting at the
    /// beginning.
    bool isCentred = false;
    /// If true, the content can be pulled beyond its ends, and then springs back. If false, it
    /// stops at its ends. It then glides longer, but not at all after a cancelled touch.
    bool isElastic = true;
    /// How far the player can pull either end of the content into the visible section, where it
    /// then stays. If the content leaves at least this much of the section free anyway, it can't be
    /// moved at all.
    float pullIn = 0;
    /// Sets the length of the content along the axis.
    void setLength(float length);
    /// Like `setLength`, but the content moves smoothly to its new position. Use this while it is
    /// visible.
    void changeLength(float length);
    void setSize(Vec2 size);

    /// How far the content is scrolled: from 0 (less if it is centred) to `maxOffset`. With
    /// `isElastic` or `pullIn`, values outside this range are possible, too.
    float offset() const { return offset_; }
    float maxOffset() const;
    /// True while a finger is on the content.
    bool isHeld() const { return finger_.has_value(); }
    // `glideTo` and `reveal` may be called at any time, even in every frame: while a finger is on
    // the content, only the object that the finger touches can make the content glide.

    /// Moves this position of the content to the middle of the section, or as near as the ends
    /// allow.
    void jumpTo(float place);
    void glideTo(float place);
    /// Scrolls only as far as necessary to make an object of this width completely visible. A
    /// second tap on the object therefore still hits it.
    void reveal(float place, float width);
    /// Like `glideTo`, but takes the given time, so that the player can see what is on the way. A
    /// touch stops the movement.
    void slideTo(float place, Duration time);
    /// Ignores the rest of the current touch, for example because another object takes the finger
    /// over.
    void letGo();

private:
    bool eventTouch(const Touch& touch);
    void followFinger(const Touch& touch);
    void step();
    /// Starts gliding to `offset`, unless a finger holds the content and hasn't asked for this.
    void seek(float offset);
    void approach();
    void setOffset(float offset);
    float minOffset() const;
    /// The offset at which `place` is in the middle of the visible section.
    float centringOffset(float place) const;
    float along(Vec2 vector) const { return axis_ == Axis::X ? vector.x : vector.y; }
    float limited(float offset) const;
    /// Limits the offset so that the content isn't pulled beyond its ends.
    float withinEnds(float offset) const { return std::clamp(offset, minOffset(), maxOffset()); }
    float overshoot() const { return offset_ - limited(offset_); }

    Game& game_;
    Axis axis_;
    Ref<Node> catcher_;
    float length_ = 0;
    float offset_ = 0;
    /// Units per frame. While a finger is down: the distance that the finger has moved since the
    /// last frame.
    float speed_ = 0;
    bool isGliding_ = false;
    Handle sliding_;
    std::optional<float> goal_;
    std::optional<int> finger_;
    Vec2 fingerPlace_;
    Momentum momentum_{5};
};

}  // namespace ravel
