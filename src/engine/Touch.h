// One phase of a touch, in screen units. Mouse clicks are touches as well.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class Node;

/// A touch that ends less than this far from its beginning is a tap.
inline constexpr float TAP_DISTANCE = 20;

/// A finger may move this far off a button and still press it.
inline constexpr float SLIP = 30;

/// Minimum size of a control's touch area, even if its picture is smaller.
inline constexpr float THUMB = 80;

struct Touch {
    enum class Phase { Began, Moved, Ended, Cancelled };

    Phase phase = Phase::Began;
    int id = 0;  ///< identifies the finger from Began to Ended or Cancelled
    Vec2 point;
    Vec2 start;
    /// The object that took the beginning of this touch. Null during `Began`.
    const Node* taker = nullptr;

    bool isBegan() const { return phase == Phase::Began; }
    bool isMoved() const { return phase == Phase::Moved; }
    bool isEnded() const { return phase == Phase::Ended; }
    /// True if the finger was lifted or the touch was cancelled.
    bool isOver() const { return !isBegan() && !isMoved(); }
    bool isTap() const { return isEnded() && dist2(point, start) < TAP_DISTANCE * TAP_DISTANCE; }
};

}  // namespace ravel
