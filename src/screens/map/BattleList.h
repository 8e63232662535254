// The battles that can be played, with the stars won in each. It stands in for the world map.
#pragma once

#include "ui/Screen.h"

namespace ravel {

/// Asks for the battle screen with that level of the map, or else with the battle of that name.
void startBattle(Game& game, const std::string& level);

class BattleList final : public Screen {
public:
    BattleList(Game& game, Group& parent);

private:
    void addRow(const std::string& level, float y);
};

}  // namespace ravel
