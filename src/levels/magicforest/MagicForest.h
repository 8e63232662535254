// Scripts for the battles in the magic forest, where trees can talk. Each script has its own
// function; battles with nothing but dialogue are in data/stories.json.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addMagicForest(BattleKinds& kinds);

/// The player gets reinforcements: a single knight.
void loneKnight(GameEngine& battle, Scope& scope);
/// Trees and wolves attack, and believe that nobody can see them.
void hiddenTrees(GameEngine& battle, Scope& scope);
/// The soldiers wonder who would steal a whole village.
void villageGossip(GameEngine& battle, Scope& scope);
/// After the win the tree Old Mumblebark comes to tell the end of the story, but has forgotten it.
void oldTreeVisit(GameEngine& battle, Scope& scope);
/// Old Mumblebark tries again at the start of the last battle of the forest, and mistakes everybody
/// for thieves.
void oldTreeWarns(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
