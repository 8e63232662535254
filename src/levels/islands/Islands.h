// The scripts of the islands, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addIslands(BattleKinds& kinds);

/// Mr Inkwell sits in his lagoon, out of everybody's reach, and files whoever comes by.
void octopusBoss(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
