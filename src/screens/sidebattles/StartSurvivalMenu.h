// The start window of an arena: how long the player has lasted there, and the prizes of the waves
// to come.
#pragma once

#include "screens/map/StartBattleMenu.h"

namespace ravel {

class StartSurvivalMenu final : public StartBattleMenu {
public:
    StartSurvivalMenu(Game& game, const NodeData& arena);

private:
    void addBest(float x, const std::string& textKey, const std::string& value);
    void showWinPrices();
    void onClose() override;
};

}  // namespace ravel
