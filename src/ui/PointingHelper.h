// Adds a hand to the helper of ui/Helper.h. The hand points at things, and shows how to drag
// something and how to zoom, also while the helper himself isn't visible. Each lesson owns one as
// part of its `HelpElements`. The hand is removed when its token is dropped or its demonstration
// ends.
#pragma once

#include "ui/Helper.h"

namespace ravel {

/// The point at which the pointing hand touches the area.
Vec2 fingertipOn(const LiveRect& spot, const ScreenGeometry& screen);

/// Returns a function that must be called once a tick. It returns true once `isSo` has been true
/// for five seconds without a break. Used to notice that the player can no longer see what a hand
/// points at.
std::function<bool()> forLong(std::function<bool()> isSo);

struct Pointing {
    bool isFront = false;  ///< the palm of the hand is visible, otherwise its back
    bool isTapping = true;
    /// The hand comes from the upper left, otherwise from the upper right if there is room.
    bool isFromLeft = false;
};

class PointingHelper : public Helper {
public:
    using Helper::Helper;

    [[nodiscard]] Token getFinger(LiveRect at, const Pointing& how = {});
    /// Repeatedly shows how something is dragged from one place to another. Ends when `isDone`
    /// returns true, or when `from` has been off the screen for five seconds; the caller then has
    /// to bring it back into view. `load` creates a picture that the hand carries. Without `to`,
    /// the hand only points at `from` once.
    Task dragDemo(LiveRect from, LiveRect to, std::function<bool()> isDone,
                  std::function<Ref<Node>()> load = {});
    /// Shows how to zoom with two fingers, until `isDone` returns true.
    Task pinchDemo(std::function<bool()> isDone);
};

}  // namespace ravel
