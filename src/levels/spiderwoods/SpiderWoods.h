// The scripts of the spider woods. Each has its own file. Most show their story only until it is
// finished once; the player also finds pages of Sir Dunstan's diary.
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

/// The player finds that page of Sir Dunstan's diary. If it is new, a note appears at the edge of
/// the screen.
void findPage(GameEngine& battle, int page);

}  // namespace ravel::levels
