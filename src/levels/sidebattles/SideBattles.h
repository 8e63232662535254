// The scripts of the battles beside the road, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addSideBattles(BattleKinds& kinds);

/// Heroes whom a film has brought to the outpost for one battle.
void outpostGuests(GameEngine& battle, Scope& scope);

/// Mr Hinge builds his giant, a little more of it each time; the last battle on his island is the
/// giant's first.
void giantInTheMaking(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
