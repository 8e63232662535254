// Scripts for the battles in the orcs' land and in the maze behind it: scenes, dialogue and dangers
// on the field. Each script has its own file.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addBadlands(BattleKinds& kinds);

/// The player's units wake up in a maze after drinking too much. Two knights join the player. They
/// and the hero are sick now and then during the whole battle. The giant Horace comes with the last
/// wave.
void maze(GameEngine& battle, Scope& scope);
/// The orcs are on strike: they carry placards and shout slogans. This doesn't affect the fight.
void protest(GameEngine& battle, Scope& scope);
/// About every 12 seconds a bottle of lemonade falls onto the field. The player's soldiers near it
/// are sick for one second, and enemies are stunned for four.
void brewery(GameEngine& battle, Scope& scope);
/// Units that step on a teleport pad disappear, except heroes, and a dog comes out at the other
/// end.
void teleportPad(GameEngine& battle, Scope& scope);
/// A starfish warns the player of enemies from the sea, but nobody understands it.
void coast(GameEngine& battle, Scope& scope);
/// Shows only the ship of `coast`, without any dialogue, for the level's harder modes.
void coastAtPeace(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
