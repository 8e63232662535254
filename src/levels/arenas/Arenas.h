// The scripts of the arenas.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addArenas(BattleKinds& kinds);

/// A crystal that throws all enemies back along their roads, whenever it has recovered.
void arenaCrystal(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
