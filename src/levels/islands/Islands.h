// The scripts of the islands, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addIslands(BattleKinds& kinds);

/// Mr Inkwell sits in his lagoon, out of everybody's reach, and files whoever comes by.
void octopusBoss(GameEngine& battle, Scope& scope);

/// A captain's crew loses its heads to the princess, who was reading to them.
void readerArrives(GameEngine& battle, Scope& scope);
/// Anselm is right about everything, and the soldiers laugh.
void bridgeQuarrel(GameEngine& battle, Scope& scope);

/// Chef Ladle fetches his guests with a hook, in each of his inn's five layouts.
void cooksIsland(GameEngine& battle, Scope& scope, std::string_view layout);
/// Captain Soggy goes ashore, on the first day only.
void piratesIsland(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
