// Scripts for the side battles, which the player can fight besides those of the main road. Each
// script has its own file.
#pragma once

#include "levels/Script.h"

namespace ravel::levels {

void addSideBattles(BattleKinds& kinds);

/// Heroes who join the player at the outpost for one battle, because he has watched an ad.
void outpostGuests(GameEngine& battle, Scope& scope);

/// Mr Hinge builds a giant, which grows from battle to battle. In the last battle on his island the
/// giant fights.
void giantInTheMaking(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
