// Measures the speed of a finger when it is lifted. It uses the distance per frame, not per event:
// a mouse sends many events in a frame, and a resting finger none.
#pragma once

#include <deque>

#include "engine/Geometry.h"

namespace ravel {

/// If an object moves faster than this, in units per frame, a touch only stops it and doesn't press
/// what is passing by.
inline constexpr float TOO_FAST_TO_TAP = 6;

class Momentum {
public:
    /// `memory` is the number of frames that are averaged.
    explicit Momentum(std::size_t memory) : memory_(memory) {}

    void add(Vec2 shift) { currentFrame_ += shift; }
    void endFrame();
    void clear();
    /// Returns the mean speed in units per frame, and forgets everything. The current frame counts
    /// only if it is the first one, because it isn't complete yet.
    Vec2 release();

private:
    std::size_t memory_;
    std::deque<Vec2> frames_;
    Vec2 currentFrame_;
};

}  // namespace ravel
