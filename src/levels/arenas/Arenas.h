// Scripts for the arenas: battles without a rest between the waves, in which the player tries to
// get as far as he can.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addArenas(BattleKinds& kinds);

/// A crystal that throws all enemies back along their roads when the player touches its button. It
/// must recover after each use.
void arenaCrystal(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
