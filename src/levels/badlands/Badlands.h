// The scripts of the orcs' land and of the maze behind it, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds);

/// Everybody wakes with a bellyache behind the wrong door: two knights come along, and they and the
/// hero are sick now and then, all battle long. Horace, a giant, comes with the last wave.
void maze(GameEngine& battle, Scope& scope);
/// The orcs attack under protest, with placards and slogans. It changes nothing of the fight.
void protest(GameEngine& battle, Scope& scope);
/// Mr Hinge's lemonade is delivered by air: every 12 seconds a bottle falls. The player's soldiers
/// near it are sick for a second, enemies lie stunned for four.
void brewery(GameEngine& battle, Scope& scope);
/// A pad swallows whoever steps on it. What comes out at its other end is a dog.
void teleportPad(GameEngine& battle, Scope& scope);
/// A starfish warns of its own people. Nobody understands a word.
void coast(GameEngine& battle, Scope& scope);
/// For the harder modes: the ship rocks, and nobody talks.
void coastAtPeace(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
