// One phase of one finger, in screen units. The mouse is a finger, too.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class Node;

/// A touch that ends nearer than this to where it began is a tap.
inline constexpr float TAP_DISTANCE = 20;

/// So far a thumb may slip off a button that it presses.
inline constexpr float SLIP = 30;

/// What a thumb needs: a control takes touches this far across, however small its picture is.
inline constexpr float THUMB = 80;

struct Touch {
    enum class Phase { Began, Moved, Ended, Cancelled };

    Phase phase = Phase::Began;
    int id = 0;  ///< the same from began to ended
    Vec2 point;
    Vec2 start;
    /// The object that took its beginning; known in all phases after that.
    const Node* taker = nullptr;

    bool isBegan() const { return phase == Phase::Began; }
    bool isMoved() const { return phase == Phase::Moved; }
    bool isEnded() const { return phase == Phase::Ended; }
    /// Ended or cancelled: the finger is gone.
    bool isOver() const { return !isBegan() && !isMoved(); }
    bool isTap() const { return isEnded() && dist2(point, start) < TAP_DISTANCE * TAP_DISTANCE; }
};

}  // namespace ravel
