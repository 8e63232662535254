// Adapts the layout when the player changes the size of the window. All of this ends when the
// object is removed.
#pragma once

#include "model/Game.h"

namespace ravel {

enum class Edge { Left, Right };

/// Keeps the object's distance from the edge of the safe area constant. Its parent must not be
/// scaled. If the object is also moved sideways by tweens, put it into a group and call this for
/// the group.
void keepAtEdge(Game& game, Node& node, Edge edge);

/// A group that stays in the upper right corner of the safe area. For counters and close buttons.
Ref<Group> addCorner(Game& game, Group& parent);

/// Calls `layOut` now and after each change of the screen's size. Fields that depend on the
/// screen's size must be set only in `layOut`.
void followScreen(Game& game, Node& node, Callback layOut);

}  // namespace ravel
