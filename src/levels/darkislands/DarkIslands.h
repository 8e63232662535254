// The scripts of the Dusk Isles, a file each. What only talks there stands in data/stories.json.
#pragma once

#include "animation/BoneSprite.h"
#include "levels/Script.h"

namespace ravel::levels {

void addDarkIslands(BattleKinds& kinds);

/// Captain Fanfare kneels in the rain and won't fight, until somebody laughs at her crown.
void captainsGrief(GameEngine& battle, Scope& scope);
/// The sword into which the princess has gone hovers over the battle, until its owner takes it
/// back.
void souvenir(GameEngine& battle, Scope& scope);
/// Queen Vesper has villagers killed for that sword, one after another. It breaks after the one
/// during whom the last wave has begun, and that wins the battle.
void queensRitual(GameEngine& battle, Scope& scope);
/// Two witches root whoever fights for the player. The queen leaves the end to her brother.
void witches(GameEngine& battle, Scope& scope);

/// Queen Vesper, who only looks on, turned to the left.
Ref<BoneSprite> addQueen(GameEngine& battle, Vec2 place);
/// She never walks. What is seen and heard of her coming and her going.
void showTeleport(GameEngine& battle, Vec2 feet);

}  // namespace ravel::levels
