// Scripts for the battles in the spider woods. Each script has its own file. Most show their scene
// only until the player has seen it or has won the battle. In some battles he also finds a page of
// Sir Dunstan's diary.
#pragma once

#include "levels/Stories.h"

namespace ravel::levels {

void addSpiderWoods(BattleKinds& kinds);

/// Tamsin saves her sheep from the spiders, who have run out of wool.
void woolTrail(GameEngine& battle, Scope& scope);
/// Three old spiders knit one sock. After the win Sir Dunstan follows a voice.
void widows(GameEngine& battle, Scope& scope);
/// Sir Dunstan's armour comes back, but spiders are in it.
void fullArmour(GameEngine& battle, Scope& scope);
/// Three spiders comment on Captain Fanfare.
void critics(GameEngine& battle, Scope& scope);
/// It has become dark, and the soldiers hear things.
void darkPath(GameEngine& battle, Scope& scope);
/// After the win the spider Lady Lace explains everything, too late.
void teaTime(GameEngine& battle, Scope& scope);
/// The last battle, against Granny Gulp.
void grannysDinner(GameEngine& battle, Scope& scope);

/// Gives the player page number `page` of Sir Dunstan's diary. If he doesn't have that page yet, a
/// note appears at the edge of the screen.
void findPage(GameEngine& battle, int page);

}  // namespace ravel::levels
