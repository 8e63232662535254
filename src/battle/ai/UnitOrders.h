// Orders that the player, scripts and other units give to a unit. One that is dead or stunned takes
// none.
#pragma once

#include "battle/ai/States.h"

namespace ravel {

class GameEngine;

/// Lets go of its target and walks there, with its companions around it. Without `isClear` it first
/// finishes what it is doing. Answers its own part of the order.
UrgentState moveCommand(GameUnit& man, Vec2 point, Walk how, bool isClear = true);

/// It and its companions go for that enemy; whether they can hurt him is the caller's question.
/// With `isStayPoint`, those who fight hand to hand make his place their post. Answers as above.
UrgentState attackTargetCommand(GameUnit& man, GameUnit& enemy, bool isStayPoint = false);

/// Teleports a walker back along its road by `stepsCount` points.
void tpBack(GameUnit& man, int stepsCount = 20);

/// The player's side celebrates; knights who stand near each other do it in pairs.
void makeHappy(GameEngine& battle);

}  // namespace ravel
