// The window of the gate that opens for a few hours: the battles still ahead with their prizes, the
// wins in a row with their chests, and how long it stays open.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartEventMenu final : public StartBattleMenu {
public:
    StartEventMenu(Game& game, const NodeData& event);

private:
    void showWinPrices();
    void showTimeLeft();
};

}  // namespace ravel
