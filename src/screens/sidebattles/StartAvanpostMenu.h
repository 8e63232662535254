// The window of the outpost: the day that must be won next and what the days to come pay, how long
// there is time for it, and the way back to the best day.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartAvanpostMenu final : public StartBattleMenu {
public:
    StartAvanpostMenu(Game& game, const NodeData& outpost);

private:
    void showPhase();
    /// The way back to the best day, for `price` gems.
    void showContinue(Group& parent, int gems);
    /// The prizes of the days to come.
    void showWinPrices();
    void addTesterRow();
    void onClose() override;

    Ref<Group> phase_, prizes_;
};

}  // namespace ravel
