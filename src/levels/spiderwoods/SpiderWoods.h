// The scripts of the spider woods, a file each. All but the last battle tell their story only until
// it was won once; Sir Dunstan's diary lies along the way.
#pragma once

#include "levels/Stories.h"

namespace ravel::levels {

void addSpiderWoods(BattleKinds& kinds);

/// Tamsin saves her sheep, since the spiders run out of wool.
void woolTrail(GameEngine& battle, Scope& scope);
/// Three old ladies knit one sock, and Sir Dunstan follows a voice.
void widows(GameEngine& battle, Scope& scope);
/// His armour comes back without him.
void fullArmour(GameEngine& battle, Scope& scope);
/// Three spiders judge Captain Fanfare.
void critics(GameEngine& battle, Scope& scope);
/// The last lamp is out, and the soldiers hear things.
void darkPath(GameEngine& battle, Scope& scope);
/// Lady Lace explains everything, politely and too late.
void teaTime(GameEngine& battle, Scope& scope);
/// Granny Gulp comes to dinner.
void grannysDinner(GameEngine& battle, Scope& scope);

/// The player finds that page of Sir Dunstan's diary: a note waits at the edge of the screen.
void findPage(GameEngine& battle, int page);

}  // namespace ravel::levels
