// More comical deaths, in which the whole body is thrown or lifted. As in GoreDeaths.h, the unit is
// removed without a corpse, and the effects remove themselves.
#pragma once

#include <array>
#include <optional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class GameUnit;

/// True if the unit is dead and leaves a corpse on the ground, unlike flying units and spirits.
bool isFelled(const GameUnit& man);
/// True if the unit is felled and may be torn apart, unlike bosses and other special units.
bool isFinished(const GameUnit& man);

/// The unit rises among hats, rabbits and leaves, trembles and bursts.
void bangManParts2(GameUnit& man);

/// Small things that magic lifts into the air: hats, rabbits, leaves and feathers.
inline constexpr std::array TRINKETS{"anim/Hat", "anim/Rabit", "effLeaf1", "effLeaf2",
                                     "effLeaf3", "effPen1",    "effPen2"};
/// Lets `count` random trinkets rise around a unit under a spell.
void showTrinkets(GameEngine& battle, Vec2 feet, int count);

struct TossUp {
    int direction = 0;                ///< 1 is right, -1 left, 0 straight up
    std::optional<int> time{};        ///< ticks up, and the same number down; if empty, random
    std::optional<float> distance{};  ///< to the side; if empty, random
    float rotation = 360;
};
/// Throws the unit high into the air; it spins and bursts when it lands.
void bangManUpDown(GameUnit& man, const TossUp& how = {});

/// A huge hand comes out of the ground and flicks the unit away. The player gets no coins for it.
void graveHand(GameUnit& man);

}  // namespace ravel
