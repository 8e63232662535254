// Sells the energy that is missing for a battle, for gems or a film.
#pragma once

#include "model/Game.h"

namespace ravel {

/// So that the player has `energy` afterwards. Price and amount follow what comes back by itself,
/// and it leaves when that is enough. Opens above all else.
void openEnergyRefill(Game& game, int energy, const Callback& onClosed);

}  // namespace ravel
