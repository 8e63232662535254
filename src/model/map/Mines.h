// The gem mine, which makes one gem every `GEM_TIME` seconds until it is full.
#pragma once

#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeData;

int gemsReady(Game& game, const NodeData& mine);
/// Returns when an empty mine will have its first gem.
Seconds nextGemTime(Game& game, const NodeData& mine);

/// Pays the gems that are ready and empties the mine, all in one save. Returns how many there were.
int takeGems(Game& game, const NodeData& mine);

}  // namespace ravel
