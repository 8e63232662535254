// Orders that the player, scripts and other units give to a unit. Dead units ignore them, and
// stunned units all except `tpBack`.
#pragma once

#include "battle/ai/States.h"

namespace ravel {

class GameEngine;

/// Ends the unit's fight and sends it and its companions to `point`. Without `isClear`, they finish
/// their current state first. Returns the order of the unit itself.
UrgentState moveCommand(GameUnit& man, Vec2 point, Walk how, bool isClear = true);

/// Orders the unit and its companions to attack the enemy. The caller must check whether they can
/// hurt this enemy. With `isStayPoint`, the enemy's position becomes the new post of melee
/// fighters. Returns the order of the unit itself.
UrgentState attackTargetCommand(GameUnit& man, GameUnit& enemy, bool isStayPoint = false);

/// Teleports a unit back along its road by `stepsCount` points.
void tpBack(GameUnit& man, int stepsCount = 20);

/// The player's units celebrate. Knights near each other celebrate in pairs.
void makeHappy(GameEngine& battle);

}  // namespace ravel
