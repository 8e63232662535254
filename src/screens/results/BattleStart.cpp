#include "screens/results/BattleStart.h"

#include "model/map/LevelBattle.h"
#include "services/events/ScreenEvents.h"
#include "ui/Pay.h"

namespace ravel {

void payForBattle(Game& game, Scope& window, int energy, ScreenId next, const Callback& prepare) {
    pay(game, window, {.energy = energy}, [&game, &window, energy, next, prepare] {
        stakeEnergy(game, energy);
        if (prepare) prepare();
        window.end();
        game.observer.dispatchEvent(SHOW_MENU, next);
    });
}

}  // namespace ravel
