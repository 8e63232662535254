// The result of every battle beside the road. They differ in what there is to show.
#pragma once

#include "model/map/SideBattles.h"
#include "screens/results/RewardSequence.h"

namespace ravel {

class GameEngine;
struct BattleResult;
struct NodeData;

class SideWinMenu final : public RewardSequence {
public:
    SideWinMenu(Game& game, const SideWin& win);

private:
    Task play(SideWin win);
};

/// For a kind of place whose rules settle a win in this way.
using SideRule = SideWin (*)(Game& game, const NodeData& place);
Callback settleSideWin(Game& game, GameEngine& battle, SideRule settle);

}  // namespace ravel
