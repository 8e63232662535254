#include "levels/meadows/Meadows.h"

#include "battle/GameEngine.h"
#include "battle/towers/Tower.h"

namespace ravel::levels {

void addMeadows(Scripts& scripts) {
    scripts.add("FirstLevel", firstLevel);
    scripts.add("RiverLevel", riverLevel);
    scripts.add("2linesLevel", guestLevel);
    scripts.add("SecondLevel", secondLevel);
    scripts.add("level4",
                [](GameEngine& battle, Scope& scope) { scope.start(hintAtMagic(battle)); });
}

Tower& towerAt(const GameEngine& battle, std::size_t spot) {
    return *battle.towerArray().at(spot - 1);
}

void giveKnights(GameEngine& battle, std::size_t spot, int level) {
    towerAt(battle, spot).setLevel({battle.game.cardDefinitions, {.name = "Knight"}}, level);
}

}  // namespace ravel::levels
