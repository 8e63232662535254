// Sells the energy that is missing for a battle, for gems or a film.
#pragma once

#include "model/Game.h"

namespace ravel {

/// So that the player has `energy` afterwards, or at least enough for a start. Opens above all
/// else.
void openEnergyRefill(Game& game, int energy, const Callback& onClosed);

}  // namespace ravel
