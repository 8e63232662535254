/*
 * Registers two screens under their menu keys, and a battle element that creates a tank at each
 * START_WAVE event.
 */
#include "backstage/DeveloperScreens.h"

#include "backstage/gallery/Gallery.h"
#include "backstage/theatre/Theatre.h"
#include "battle/BattleKinds.h"
#include "battle/GameEngine.h"
#include "levels/Tank.h"
#include "screens/Screens.h"
#include "services/events/BattleEvents.h"

namespace ravel {

void addDeveloperScreens(Game& game) {
    game.shared<Screens>().add<Theatre>(MENU_THEATRE);
    game.shared<Screens>().add<Gallery>(MENU_GALLERY);
    auto& kinds = game.shared<BattleKinds>();
    kinds.elements.add("Tank", [](GameEngine& battle, Scope& scope) {
        // The listener keeps a reference to the battle, so it must not outlive it.
        battle.game.observer.addEventListener(scope, START_WAVE,
                                              [&battle](const WaveStart&) { createTank(battle); });
    });
    // Uses the element's name as its key, so both must change together.
    kinds.preloads["Tank"] = {.sheets = {"tank"}};
}

}  // namespace ravel
