// Takes the energy or gems that a battle costs when the player starts it from a window: a start
// dialog, a result or the pause.
#pragma once

#include "model/Game.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"

namespace ravel {

/// Takes the price, calls `prepare` and switches to the screen `next`. The scope `window` ends
/// then, so a second press of the button does nothing. If the player lacks energy or gems, the
/// refill or the shop opens first. If he still lacks them afterwards, he stays in the window. He
/// gets the energy back if he goes back from the deck (`returnEnergy`), or if the program ends
/// before the first wave. If the gems have bought something besides the battle, `prepare` must
/// store it.
void payForBattle(Game& game, Scope& window, const Quote& quote, ScreenId next,
                  const Callback& prepare = {});

}  // namespace ravel
