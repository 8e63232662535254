// The start window of the gate that opens for a few hours: the battles that are left and their
// prizes, the wins in a row and their chests, and how long the gate stays open.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartEventMenu final : public StartBattleMenu {
public:
    StartEventMenu(Game& game, const NodeData& event);

private:
    /// Shows the current opening of the gate. Called every second, since the gate may close and
    /// open again while the window is open.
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
