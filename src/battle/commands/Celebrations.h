// What a battle throws into the air: fireworks at a win, coins for the player, hearts for the
// healed.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class GameUnit;

void showFireWorks(GameEngine& battle);

struct CoinShower {
    int count = 20;
    Vec2 spread{100, 80};      ///< to either side of where they land
    int rise = 15, fall = 20;  ///< ticks
    float height = 50;
    bool isThrown = false;  ///< slow at the top; else they drop out of the air at an even pace
};
/// Only the sight of it; `addMoney` pays.
void tossCoins(GameEngine& battle, Vec2 from, Vec2 to, const CoinShower& shower = {});

/// Six of them, one after another, about its heart.
void showHearts(const GameUnit& man, float scale = 0.6F);

/// Has the eagle bring the setup's `startGoldBonus`, and pays it when it is dropped.
void addAdsBonusGold(GameEngine& battle);

}  // namespace ravel
