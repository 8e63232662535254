// What a battle throws into the air for the player: fireworks at a win, coins at the start.
#pragma once

namespace ravel {

class GameEngine;

void showFireWorks(GameEngine& battle);
/// Has the host bring the setup's `startGoldBonus`, and pays it when it is dropped.
void addAdsBonusGold(GameEngine& battle);

}  // namespace ravel
