// Scripts for the battles on the Dusk Isles, where Queen Vesper keeps people in her sword. Each
// script has its own file; battles with nothing but dialogue are in data/stories.json.
#pragma once

#include "animation/BoneSprite.h"
#include "levels/Script.h"

namespace ravel::levels {

void addDarkIslands(BattleKinds& kinds);

/// Captain Fanfare kneels in the rain and doesn't fight, until an elf laughs at the princess's
/// crown.
void captainsGrief(GameEngine& battle, Scope& scope);
/// The sword in which the princess is caught hovers over the battle. After the win Queen Vesper
/// takes it back.
void souvenir(GameEngine& battle, Scope& scope);
/// Queen Vesper has one villager after another killed, to feed the sword in which the princess is
/// caught. If the last wave is still coming onto the field after a killing, the sword breaks and
/// the player wins.
void queensRitual(GameEngine& battle, Scope& scope);
/// Two witches root units of the player. Before the last wave the queen leaves and sends her
/// brother.
void witches(GameEngine& battle, Scope& scope);

/// Adds the figure of Queen Vesper, facing left. She never fights.
Ref<BoneSprite> addQueen(GameEngine& battle, Vec2 place);
/// Plays the sound and effect of Queen Vesper's teleport.
void showTeleport(GameEngine& battle, Vec2 feet);

}  // namespace ravel::levels
