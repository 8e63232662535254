// The start window of an island: the prizes of the stages that are left, and the wins in a row with
// their chests. While the player has to wait, it shows how to shorten the wait.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartPudgeMenu final : public StartBattleMenu {
public:
    StartPudgeMenu(Game& game, const NodeData& island);

private:
    void showStreak();
    /// Shows the next battle of the island: a picture of its field, the prizes from this battle on,
    /// and the start button or the wait.
    void showStage();
    void showWinPrices();
    /// Shows the start button, or the wait and the buttons that shorten it.
    void showStartOrWait();
    void showWait();
    void eventContinue();
    void addTesterRow();
    /// For testers: makes `stage` the next stage. If it is the next one already, the second stage
    /// becomes the next.
    void chooseStage(int stage);
    void onClose() override;

    Ref<Group> streak_, stage_;
};

}  // namespace ravel
