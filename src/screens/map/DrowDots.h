// Draws the dotted way that leads to a place on the world map.
#pragma once

#include "model/Game.h"
#include "model/map/NodeData.h"

namespace ravel {

/// Shows the dots one after another within `time` ticks, or 3 ticks apart if there are more than
/// 10. If `time` is 0, all appear at once. Returns the number of ticks until the last dot appears.
int drowDots(Game& game, Scope& scope, Group& layer, const std::vector<NodeData::Dot>& dots,
             int time);

}  // namespace ravel
