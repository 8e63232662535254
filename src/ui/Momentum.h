// How fast a finger was going when it let go. It is measured in frames, not in reports: a mouse
// sends dozens a frame and a resting finger none at all.
#pragma once

#include <deque>

#include "engine/Geometry.h"

namespace ravel {

/// If what is touched moves faster than this, in units per frame, the player wants to stop it, not
/// to press what is passing by.
inline constexpr float TOO_FAST_TO_TAP = 6;

class Momentum {
public:
    /// `memory` is the number of frames that it looks back.
    explicit Momentum(std::size_t memory) : memory_(memory) {}

    void add(Vec2 shift) { currentFrame_ += shift; }
    void endFrame();
    void clear();
    /// The speed, in units per frame. The frame in which it lets go has only begun, so it counts
    /// only if there was none before. All is forgotten.
    Vec2 release();

private:
    std::size_t memory_;
    std::deque<Vec2> frames_;
    Vec2 currentFrame_;
};

}  // namespace ravel
