// The window of an island: what its stages still to be won pay, the wins in a row with their
// chests, and while the way is shut how to get there earlier.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartPudgeMenu final : public StartBattleMenu {
public:
    StartPudgeMenu(Game& game, const NodeData& island);

private:
    void showStreak();
    /// What depends on the stage that comes next.
    void showStage();
    void showWinPrices();
    /// The start, or the wait and what shortens it.
    void showStartOrWait();
    void showWait();
    void eventContinue();
    void addTesterRow();
    /// For a tester: that stage comes next, or the second one if it did already.
    void chooseStage(int stage);
    void onClose() override;

    Ref<Group> streak_, stage_;
};

}  // namespace ravel
