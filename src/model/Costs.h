// What the game itself charges and gives: energy, gems, and what films are good for.
// data/shop/README.md explains it.
#pragma once

#include <string>
#include <vector>

#include "services/state/Calendar.h"

namespace ravel {

class CardDefinitions;
class CardTypes;

/// Who comes to help in a battle when an enemy is about to escape, and how often. Times are ticks.
struct BattleHelp {
    int checkTime = 0, pointsLeft = 0, unitsCount = 0, count = 0, pause = 0;
    std::vector<int> units;
    int lifeTime = 0, randomTime = 0, spread = 0, targetSpread = 0;
};

struct Costs {
    /// Throws DataError.
    static Costs load(const std::string& dataFolder, const CardDefinitions& cards,
                      const CardTypes& prizes);

    // energy
    int START_LEVEL_ENERGY = 0;
    int RESTART_LEVEL_ENERGY = 0;
    Seconds TIME_TO_ADD_ENERGY = 0;
    int RESET_ENERGY_GEMS_COUNT = 0;

    // gems
    int ADS_GEMS_BONUS = 0;
    Seconds BUY_GEMS_FREE_TIME = 0;
    int MAX_ADS_BONUS = 0;
    int tournamentRestart = 0;

    int ADS_SKIP_TIME = 0;        ///< minutes that a film takes off a wait
    double ADS_START_BONUS = 0;   ///< what a film adds to the coins of a battle, as a share of them
    int NEXT_TOWER_ADS_TIME = 0;  ///< ticks from one film for a tower to the next
    BattleHelp battleHelp;

    struct {
        double start = 0, change = 0;
        Seconds time = 0;
    } waitPrice;
    struct {
        int start = 0, perDay = 0, max = 0;
    } avanpostContinue;

    std::vector<int> gemWheel;  ///< its eight prizes, in gems, from the top clockwise

    struct {
        Seconds readyTime = 0, restTime = 0;
        int maxCoins = 0;   ///< that fill the bar
        int packCount = 0;  ///< cards for a full bar
        std::vector<std::vector<std::string>> reels;
    } slotMachine;
};

}  // namespace ravel
