// Imitates the touches of a real thumb. It touches the screen slightly beside its aim, stays for a
// moment, and rolls before it is lifted.
#pragma once

#include "engine/Random.h"

namespace ravel {

/// One tap of a thumb, frame by frame.
class ThumbTap {
public:
    ThumbTap(Vec2 aim, Random& dice)
        : start_(aim + slip(dice)),
          end_(start_ + randomOffset(dice, 2, 8)),
          frames_(dice.integer(2, 10)),
          rollFrame_(dice.integer(1, frames_)) {}

    /// Random distance between the aim and the touch.
    static Vec2 slip(Random& dice) { return randomOffset(dice, 0, 12); }

    /// Number of frames from touch-down until the thumb is lifted.
    int frames() const { return frames_; }
    /// The thumb's position when `frame` frames have passed since touch-down. It rolls most of its
    /// way within one frame.
    Vec2 at(int frame) const {
        if (frame < rollFrame_) return start_;
        return frame < frames_ ? lerp(start_, end_, 0.8F) : end_;
    }

private:
    static Vec2 randomOffset(Random& dice, int nearest, int farthest) {
        const Vec2 unit = direction(dice.offset(0, 359));
        return unit * dice.offset(nearest, farthest);
    }

    Vec2 start_, end_;
    int frames_, rollFrame_;
};

}  // namespace ravel
