// More silly ends, in which the whole body is thrown up first. Like those of GoreDeaths.h they take
// the unit off the field with its coins, and clear up after themselves.
#pragma once

#include <array>
#include <optional>

#include "engine/Geometry.h"

namespace ravel {

class GameEngine;
class GameUnit;

/// Whether it lies dead on the ground: a flyer falls elsewhere, and a spirit leaves nothing.
bool isFelled(const GameUnit& man);
/// The same, and it may be torn apart: no boss.
bool isFinished(const GameUnit& man);

/// Lifted among hats, rabbits and leaves, it trembles and bursts.
void bangManParts2(GameUnit& man);

/// What magic whirls about: hats, rabbits, leaves and feathers.
inline constexpr std::array TRINKETS{"anim/Hat", "anim/Rabit", "effLeaf1", "effLeaf2",
                                     "effLeaf3", "effPen1",    "effPen2"};
/// Some of them rise around somebody under a spell.
void showTrinkets(GameEngine& battle, Vec2 feet, int count);

struct TossUp {
    int direction = 0;                ///< 1 is right, 0 straight up
    std::optional<int> time{};        ///< ticks up, and as many down; none: drawn
    std::optional<float> distance{};  ///< sideways; none: drawn
    float rotation = 360;
};
/// High into the air, spinning, and down again.
void bangManUpDown(GameUnit& man, const TossUp& how = {});

/// A huge hand out of the ground flicks it away. Nobody pays for that.
void graveHand(GameUnit& man);

}  // namespace ravel
