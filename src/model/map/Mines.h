// The gem mine: one gem for every `GEM_TIME` seconds since the last were taken, up to its capacity.
#pragma once

#include "services/state/Calendar.h"

namespace ravel {

class Game;
struct NodeData;

int gemsReady(Game& game, const NodeData& mine);
/// When the first gem of an empty mine is there.
Seconds nextGemTime(Game& game, const NodeData& mine);

/// Pays what is ready, and the mine begins anew: both in one save. Answers how many there were.
int takeGems(Game& game, const NodeData& mine);

}  // namespace ravel
