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
    /// `onPick` grants what the player takes of the win's offer.
    SideWinMenu(Game& game, const SideWin& win, SelectOne::OnPick onPick = {});

private:
    Task play(SideWin win, SelectOne::OnPick onPick);
};

/// For a kind of place whose rules settle a win in this way.
using SideRule = SideWin (*)(Game& game, const NodeData& place);
/// For one where the player then picks his prize.
using SidePick = void (*)(Game& game, const NodeData& place, const std::optional<CardRecord>& card);
Callback settleSideWin(Game& game, GameEngine& battle, SideRule settle, SidePick pick = nullptr);

}  // namespace ravel
