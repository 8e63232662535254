// Sells energy for gems or an ad.
#pragma once

#include "model/Game.h"

namespace ravel {

/// Offers `amount` energy in a window above all others. Its price is fixed when the window opens.
void openEnergyRefill(Game& game, int amount, const Callback& onClosed);

}  // namespace ravel
