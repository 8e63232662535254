// The victory in a side battle, for all places that describe a win as a `SideWin`. The window shows
// only what the win has brought.
#pragma once

#include "model/map/SideBattles.h"
#include "screens/results/RewardSequence.h"

namespace ravel {

class GameEngine;
struct BattleResult;
struct NodeData;

class SideWinMenu final : public RewardSequence {
public:
    /// `onPick` grants the card that the player picks from the win's `offer`.
    SideWinMenu(Game& game, const SideWin& win, SelectOne::OnPick onPick = {});

private:
    Task play(SideWin win, SelectOne::OnPick onPick);
};

/// Settles a win at one kind of place.
using SideRule = SideWin (*)(Game& game, const NodeData& place);
/// Grants the prize that the player has picked.
using SidePick = void (*)(Game& game, const NodeData& place, const std::optional<CardRecord>& card);
Callback settleSideWin(Game& game, GameEngine& battle, SideRule settle, SidePick pick = nullptr);

}  // namespace ravel
