// The scripts of the magic forest, a file each. What only talks there stands in data/stories.json.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addMagicForest(BattleKinds& kinds);

/// A knight comes as reinforcement, all of it.
void loneKnight(GameEngine& battle, Scope& scope);
/// Trees and wolves believe that they can't be seen.
void hiddenTrees(GameEngine& battle, Scope& scope);
/// The soldiers wonder who steals a village.
void villageGossip(GameEngine& battle, Scope& scope);
/// Old Mumblebark comes to tell the ending, and forgets it.
void oldTreeVisit(GameEngine& battle, Scope& scope);
/// He tries again before the last battle of the forest, and takes everybody for thieves.
void oldTreeWarns(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
