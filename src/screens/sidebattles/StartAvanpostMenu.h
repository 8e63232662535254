// The start window of the outpost: the next day and the prizes of the days to come, the time left
// to win it, and the button that continues from the best day.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartAvanpostMenu final : public StartBattleMenu {
public:
    StartAvanpostMenu(Game& game, const NodeData& outpost);

private:
    void showPhase();
    /// Offers to continue from the best day for this many gems.
    void showContinue(Group& parent, int gems);
    /// Shows the prizes of the days to come.
    void showWinPrices();
    void addTesterRow();
    void onClose() override;

    Ref<Group> phase_, prizes_;
};

}  // namespace ravel
