// The dotted way to a place.
#pragma once

#include "model/Game.h"
#include "model/map/NodeData.h"

namespace ravel {

/// Its dots spring up one after another in `time` ticks, or in 3 ticks each if there are more than
/// 10 of them; with 0 ticks all at once. Answers when the last one comes.
int drowDots(Game& game, Scope& scope, Group& layer, const std::vector<NodeData::Dot>& dots,
             int time);

}  // namespace ravel
