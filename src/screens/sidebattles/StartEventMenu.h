// The window of the gate that opens for a few hours: the battles still ahead with their prizes, the
// wins in a row with their chests, and how long it stays open.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartEventMenu final : public StartBattleMenu {
public:
    StartEventMenu(Game& game, const NodeData& event);

private:
    /// Of the opening that lasts now, since the gate may turn while he looks at the last one.
    void showNewOpening();
    /// All that changes with his wins.
    void showProgress();
    void showWinPrices();
    void showTimeLeft();
    void addTesterRow();

    Ref<Group> progress_;
    Ref<Group> time_;
    Seconds end_ = 0;
};

}  // namespace ravel
