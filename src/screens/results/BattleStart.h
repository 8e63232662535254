// The way into a battle from any window: a start dialog, a result, the pause.
#pragma once

#include "model/Game.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

/// Takes the energy, calls `prepare` and asks for the next screen, all once: `window`, the scope in
/// which the player can choose, ends with it. Short of energy he gets the refill first, and stays
/// where he is unless he has enough then. He loses nothing if the battle never begins.
void payForBattle(Game& game, Scope& window, int energy, ScreenId next,
                  const Callback& prepare = {});

}  // namespace ravel
