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

    void setSequence(Sequence frames);

    Rect localBounds() const override { return frames_[frame() - 1].frame; }

protected:
    void draw(DrawList& list, const Paint& paint) const override;

private:
    Sequence frames_;
};

}  // namespace ravel
