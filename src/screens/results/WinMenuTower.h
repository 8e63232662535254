// The victory on a floor of a tower: crystals for the lives that are left, and the prizes for new
// crystals.
#pragma once

#include "model/map/TowerFloors.h"
#include "screens/results/RewardSequence.h"

namespace ravel {

class GameEngine;
struct BattleResult;

class WinMenuTower final : public RewardSequence {
public:
    WinMenuTower(Game& game, const FloorWin& win);

private:
    Task play(FloorWin win);
};

Callback settleTowerWin(Game& game, GameEngine& battle, const BattleResult& result);

}  // namespace ravel
