// The start window of the gate that opens for a few hours: the battles that are left and their
// prizes, the wins in a row and their chests, and how long the gate stays open.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartEventMenu final : public StartBattleMenu {
public:
    StartEventMenu(Game& game, const NodeData& event);

private:
    /// If the gate has opened again since the last call, shows its new battles and the time left.
    /// Called every second, since this can happen while the window is open.
    void showNewOpening();
    /// Shows all that changes with the player's wins.
    void showProgress();
    void showWinPrices();
    void showTimeLeft();
    void addTesterRow();

    Ref<Group> progress_;
    Ref<Group> time_;
    Seconds end_ = 0;
};

}  // namespace ravel
