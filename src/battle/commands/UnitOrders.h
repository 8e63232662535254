// Orders that the player, scripts and other units give to a unit.
#pragma once

#include "battle/ai/Actions.h"

namespace ravel {

/// Lets go of its target and walks there. Without `isClear` it first finishes what it is doing.
void moveCommand(GameUnit& man, Vec2 point, Walk how, bool isClear = true);

}  // namespace ravel
