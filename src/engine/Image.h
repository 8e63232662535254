// Display objects that show pictures: a still one, a stretched one, a moving one.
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
    /// Scales it to that size.
    void setSize(Vec2 size);

    Rect localBounds() const override { return picture_->frame; }

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    const Picture* picture_;
};

/// A picture at any size, around its middle, whose corners keep theirs: windows, plates, buttons.
class Panel : public Image {
public:
    /// A side of 0 stays as the picture has it.
    Panel(const Picture& picture, Vec2 size) : Image(picture), size(size) {}

    Vec2 size;

    Rect localBounds() const override;

protected:
    void draw(DrawList& list, const Paint& paint) const override;
};

/// Runs through a sequence of pictures, round and round, once it is told to play.
class Sprite : public Animation {
public:
    explicit Sprite(Sequence frames) { setSequence(frames); }

    /// All of these pictures, from the first.
    void setSequence(Sequence frames);
    /// Names a stretch of its pictures, counted from 1; with `last` before `first` it runs
    /// backwards.
    void addSequence(std::string name, int first, int last);
    /// Goes to the beginning of that stretch, which `frame` and `numFrames` then count. Throws if
    /// there is none of that name.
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
