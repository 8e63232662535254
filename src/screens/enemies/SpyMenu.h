// The scout's report on a battle that is about to begin: coins, lives, waves, places for towers,
// and who is coming. Enemies that the player has met lead to the guide; the others are grey.
#pragma once

#include "ui/Window.h"

namespace ravel {

struct BattlePlan;

class SpyMenu final : public Window {
public:
    SpyMenu(Game& game, const BattlePlan& battle);

private:
    void addFigures(const BattlePlan& battle);
    void addEnemys(const BattlePlan& battle);
    void onClose() override;
};

}  // namespace ravel
