// The scout's report on a battle that is about to begin: coins, lives, waves, places for towers,
// and who is coming. Enemies that the player has met lead to the guide; the others are grey.
#pragma once

#include "ui/Window.h"

namespace ravel {

struct BattleSetup;

class SpyMenu final : public Window {
public:
    SpyMenu(Game& game, const BattleSetup& battle);

private:
    void addFigures(const BattleSetup& battle);
    void addEnemys(const BattleSetup& battle);
    void onClose() override;
};

}  // namespace ravel
