/*
 * Links level keys to the functions that start their scripts, and lists what some of them need
 * loaded beforehand. The keys are plain strings that can differ from the function names:
 * "2linesLevel" runs guestLevel.
 */
#include "levels/meadows/Meadows.h"

#include "battle/GameEngine.h"
#include "battle/towers/Tower.h"
#include "levels/UnitTypes.h"

namespace ravel::levels {

void addMeadows(BattleKinds& kinds) {
    kinds.elements.add("FirstLevel", firstLevel);
    kinds.elements.add("RiverLevel", riverLevel);
    kinds.elements.add("2linesLevel", guestLevel);
    kinds.elements.add("SecondLevel", secondLevel);
    kinds.preloads["SecondLevel"] = {
        .figures = {"Lab", "Rabit", "RabitX", "OrkSmall", "OrkSad", "OrkHappy", "Baba", "OrkBaba"},
        .sheets = {"effects-map"},
        .units = {PANDA},
    };
    kinds.elements.add("level5", hillGossip);
    kinds.elements.add("level4",
                       [](GameEngine& battle, Scope& scope) { scope.start(hintAtMagic(battle)); });
    kinds.elements.add("Fork", badDiver);
    kinds.elements.add("Wood3", talkingSheep);
    kinds.preloads["Wood3"] = {.figures = {"Sheep"}};
    kinds.elements.add("BossOrkBig", throneBoss);
    // A script that creates a new figure or unit needs it added here, as with the giant's head and
    // hands.
    kinds.preloads["BossOrkBig"] = {
        .figures = {"BossOrkHead", "BossOrkHand", "Goat", "OrkRambo"},
        .sheets = {"bigBoss"},
        .units = {SMALL_ORC, SNEAKY_ORC, ARMOURED_ORC, SMALL_MINOTAUR, ORC_KING},
    };
}

Tower& towerAt(const GameEngine& battle, std::size_t spot) {
    // Spots count from 1, so spot 3 is element 2. Spot 0 is not valid: the unsigned subtraction
    // would wrap to a huge index.
    return *battle.towerArray().at(spot - 1);
}

void giveKnights(GameEngine& battle, std::size_t spot, int level) {
    towerAt(battle, spot).setLevel({battle.game.cardDefinitions, {.name = "Knight"}}, level);
}

}  // namespace ravel::levels
