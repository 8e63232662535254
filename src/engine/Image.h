// Display objects for pictures: still, stretched and animated ones.
#pragma once

#include "engine/Animation.h"
#include "engine/Pictures.h"

namespace ravel {

class Image : public Node {
public:
    explicit Image(const Picture& picture, float scale = 1) : picture_(&picture) {
        setScale(scale);
    }

    const Picture& picture() const { return *picture_; }
    void setPicture(const Picture& picture) { picture_ = &picture; }
    /// Scales the image to this size.
    void setSize(Vec2 size);

    Rect localBounds() const override { return picture_->frame; }

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    const Picture* picture_;
};

/// Stretches a picture to any size without distorting its corners, for windows, plates and buttons.
class Panel : public Image {
public:
    /// A width or height of 0 keeps that of the picture.
    Panel(const Picture& picture, Vec2 size) : Image(picture), size(size) {}

    Vec2 size;

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

/// Plays a sequence of pictures in a loop. It doesn't start by itself.
class Sprite : public Animation {
public:
    explicit Sprite(Sequence frames) { setSequence(frames); }

    /// Uses all of these pictures, beginning with the first.
    void setSequence(Sequence frames);
    /// Gives a name to a range of the pictures, counted from 1. If `last` is before `first`, the
    /// range plays backwards.
    void addSequence(std::string name, int first, int last);
    /// Switches to the range with this name; `frame` and `numFrames` then count only its pictures.
    /// Throws if there is no such range.
    void setSequence(const std::string& name);

    const Picture& picture() const { return frames_[first_ + (frame() - 1) * direction_]; }
    Rect localBounds() const override { return picture().frame; }

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    struct Stretch {
        std::string name;
        int first, last;
    };

    void show(int first, int last);

    Sequence frames_;
    std::vector<Stretch> stretches_;
    int first_ = 0;
    int direction_ = 1;
};

}  // namespace ravel
