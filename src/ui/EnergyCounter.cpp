/*
 * Reads the total from the game data at construction and again on each ADD_ENERGY event, ignoring
 * the amount that the event carries.
 */
#include "ui/EnergyCounter.h"

#include "model/Game.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"

namespace ravel {

EnergyCounter::EnergyCounter(Game& game) : Scoped(game.scope, game, "energy") {
    name = "energy";
    const auto show = [this, &game](int) { setText(std::to_string(game.data.energy())); };
    show(0);
    game.observer.addEventListener(scope, ADD_ENERGY, show);
}

}  // namespace ravel
