/*
 * Ends the window's scope and changes the screen only inside the payment callback, after the
 * energy is staked and `prepare` has run, so an unpaid start changes neither.
 */
#include "screens/results/BattleStart.h"

#include "model/map/LevelBattle.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

void payForBattle(Game& game, Scope& window, const Quote& quote, ScreenId next,
                  const Callback& prepare) {
    afford(game, window, quote, [&game, &window, next, prepare](const Price& price) {
        payNow(game, price, [&] {
            stakeEnergy(game, price.energy);
            if (prepare) prepare();
            window.end();
            game.observer.dispatchEvent(SHOW_MENU, next);
        });
    });
}

}  // namespace ravel
