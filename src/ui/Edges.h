// How a screen follows a window that is resized in play. Lay it out for `game.screen` as it is, and
// name here what has to move; all of this ends when the object is removed.
#pragma once

#include "model/Game.h"

namespace ravel {

enum class Edge { Left, Right };

/// From now on it keeps its distance from that edge of the safe area. Its parent must not be
/// scaled. What tweens move sideways belongs into a group that is kept there.
void keepAtEdge(Game& game, Node& node, Edge edge);

/// A group that stays in the upper right corner of the safe area, where counters and ways out are.
Ref<Group> addCorner(Game& game, Group& parent);

/// For anything else: calls `layOut` now and after every change of the screen. What depends on the
/// screen's shape and stays there is laid out nowhere else, and no other code writes those fields.
void followScreen(Game& game, Node& node, Callback layOut);

}  // namespace ravel
