// Pays for a battle that the player starts from any window: a start dialog, a result or the pause.
#pragma once

#include "model/Game.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"

namespace ravel {

/// Takes the price, calls `prepare` and switches to the screen `next`. The scope `window`, in which
/// the player can choose, ends then, so a second press does nothing. If he lacks energy or gems,
/// the refill or the shop opens first; if he still lacks them afterwards, he stays in the window.
/// Only going back from the deck returns the energy (`returnEnergy`); if the gems have bought
/// something else, `prepare` must store it.
void payForBattle(Game& game, Scope& window, const Quote& quote, ScreenId next,
                  const Callback& prepare = {});

}  // namespace ravel
