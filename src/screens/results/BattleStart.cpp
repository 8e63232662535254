#include "screens/results/BattleStart.h"

#include "model/map/LevelBattle.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

void payForBattle(Game& game, Scope& window, const Price& price, ScreenId next,
                  const Callback& prepare) {
    pay(game, window, price, [&game, &window, energy = price.energy, next, prepare] {
        stakeEnergy(game, energy);
        if (prepare) prepare();
        window.end();
        game.observer.dispatchEvent(SHOW_MENU, next);
    });
}

}  // namespace ravel
