// Fireworks after a win, coins that the player gets, and hearts around healed units.
#pragma once

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class GameUnit;

void showFireWorks(GameEngine& battle);

struct CoinShower {
    int count = 20;
    Vec2 spread{100, 80};      ///< maximum distance of the landing points from `to`
    int rise = 15, fall = 20;  ///< ticks
    float height = 50;
    bool isThrown = false;  ///< coins slow down at the top; otherwise they keep their speed
};
/// Only shows the coins; `addMoney` pays them.
void tossCoins(GameEngine& battle, Vec2 from, Vec2 to, const CoinShower& shower = {});

/// Shows six hearts around the unit's heart, one after another.
void showHearts(const GameUnit& man, float scale = 0.6F);

/// Sends the eagle with the coins of `startGoldBonus`, which are paid when they fall.
void addAdsBonusGold(GameEngine& battle);

}  // namespace ravel
