// What the game itself charges and gives: energy, gems, and what films are good for.
// data/shop/README.md explains it.
#pragma once

#include <string>
#include <vector>

#include "services/state/Calendar.h"

namespace ravel {

class CardDefinitions;
class CardTypes;

/// Who comes to help in a battle when an enemy is about to escape. Times are ticks.
struct BattleHelp {
    int checkTime = 0;   ///< from one look at the enemies to the next
    int pointsLeft = 0;  ///< an enemy with fewer points of his road to go calls for help
    int unitsCount = 0;  ///< how many enemies are looked at, the nearest to the exit first
    int count = 0;       ///< how often help comes in one battle
    int pause = 0;       ///< from one help to the next
    std::vector<int> units;
    int lifeTime = 0;      ///< how long a helper stays at least
    int randomTime = 0;    ///< how much longer he may stay
    int spread = 0;        ///< how far from the exit he may appear
    int targetSpread = 0;  ///< how far from his goal he may stop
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

    /// Gems that end a wait at once, for `getCrystalsByTime`.
    struct {
        double start = 0;   ///< when nothing is left
        double change = 0;  ///< how much more it is when `time` is left
        Seconds time = 0;
    } waitPrice;
    struct {
        int start = 0, perDay = 0, max = 0;
    } avanpostContinue;

    std::vector<int> gemWheel;  ///< its eight prizes, in gems, from the top clockwise

    struct {
        Seconds readyTime = 0, restTime = 0;
        int maxCoins = 0;   ///< coins that fill the bar
        int packCount = 0;  ///< cards that a full bar pays
        std::vector<std::vector<std::string>> reels;
    } slotMachine;
};

/// The gems that end a wait at once: by the hour, a long one is cheaper.
int getCrystalsByTime(const Costs& costs, Seconds left);

}  // namespace ravel
