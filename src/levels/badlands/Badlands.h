// The scripts of the orcs' land and of the maze behind it, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds);

/// Everybody wakes with a bellyache behind the wrong door. Horace comes with the last wave.
void maze(GameEngine& battle, Scope& scope);
/// The orcs attack all the same, but under protest.
void protest(GameEngine& battle, Scope& scope);
/// Mr Hinge's lemonade is delivered by air.
void brewery(GameEngine& battle, Scope& scope);
/// A pad swallows whoever steps on it. What comes out at its other end is a dog.
void teleportPad(GameEngine& battle, Scope& scope);
/// A starfish warns of its own people. Nobody understands a word.
void coast(GameEngine& battle, Scope& scope);
/// Only the ship.
void coastAtPeace(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
