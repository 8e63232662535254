// The gem mine, which makes one gem every `GEM_TIME` seconds until it is full.
#pragma once

#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeData;

int gemsReady(Game& game, const NodeData& mine);
/// Returns when the first gem will be ready, if the mine is empty now.
Seconds nextGemTime(Game& game, const NodeData& mine);

/// Pays the gems that are ready and empties the mine, all in one save. Returns the number of gems.
int takeGems(Game& game, const NodeData& mine);

}  // namespace ravel
