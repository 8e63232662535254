// The way into a battle from any window: a start dialog, a result, the pause.
#pragma once

#include "model/Game.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"

namespace ravel {

/// Takes the price, calls `prepare` and asks for the next screen. `window` is the scope in which
/// the player can choose: it ends here, so a second press does nothing. Short of energy or gems he
/// gets the refill or the shop first, and stays where he is unless he has enough then. Only the
/// deck's way back returns the energy (`returnEnergy`); what gems have bought beside it, `prepare`
/// has to keep for him.
void payForBattle(Game& game, Scope& window, const Quote& quote, ScreenId next,
                  const Callback& prepare = {});

}  // namespace ravel
