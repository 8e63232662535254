// The scripts of the orcs' land and of the maze behind it, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds);

/// Everybody wakes with a bellyache behind the wrong door. Horace comes with the last wave.
void maze(GameEngine& battle, Scope& scope);
/// A starfish warns of its own people. Nobody understands a word.
void coast(GameEngine& battle, Scope& scope);
/// Only the ship.
void coastAtPeace(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
