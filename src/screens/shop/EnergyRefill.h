// Sells energy, for gems or a film.
#pragma once

#include "model/Game.h"

namespace ravel {

/// `amount` energy, for a price that stays while the window is open. Opens above all else.
void openEnergyRefill(Game& game, int amount, const Callback& onClosed);

}  // namespace ravel
