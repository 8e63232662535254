// The game's own prices and rewards: energy, gems, and what ads give. data/shop/README.md explains
// the values.
#pragma once

#include <string>
#include <vector>

#include "services/state/Calendar.h"

namespace ravel {

class CardDefinitions;
class CardTypes;

/// Units that help in a battle when an enemy is about to escape. Times are in ticks.
struct BattleHelp {
    int checkTime = 0;   ///< from one check of the enemies to the next
    int pointsLeft = 0;  ///< an enemy is about to escape if it has fewer road points left than this
    int unitsCount = 0;  ///< how many enemies are checked, the nearest to the exit first
    int count = 0;       ///< how often the player can get help in a battle
    int pause = 0;       ///< from one help to the next check
    std::vector<int> units;
    int lifeTime = 0;      ///< the shortest time for which a helper stays
    int randomTime = 0;    ///< a random number of up to so many ticks is added to `lifeTime`
    int spread = 0;        ///< how far from the exit a helper may appear
    int targetSpread = 0;  ///< how far from its goal a helper may stop
};

struct Costs {
    /// Reads the prices and rewards. Throws DataError if the data contains a mistake.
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

    int ADS_SKIP_TIME = 0;        ///< minutes by which an ad shortens most waits
    double ADS_START_BONUS = 0;   ///< share of a battle's first coins that an ad adds to them
    int NEXT_TOWER_ADS_TIME = 0;  ///< ticks from one ad for a tower to the next
    BattleHelp battleHelp;

    /// The price in gems for ending a wait at once; see `getCrystalsByTime`.
    struct {
        double start = 0;   ///< the price if no time is left
        double change = 0;  ///< added to `start` if `time` is left
        Seconds time = 0;
    } waitPrice;
    struct {
        int start = 0, perDay = 0, max = 0;
    } avanpostContinue;

    std::vector<int> gemWheel;  ///< the eight prizes on the wheel, in gems, clockwise from the top

    struct {
        Seconds readyTime = 0, restTime = 0;
        int maxCoins = 0;   ///< coins that fill the bar
        int packCount = 0;  ///< how many cards the player wins with a full bar
        std::vector<std::vector<std::string>> reels;
    } slotMachine;
};

/// Returns the price in gems for ending a wait at once. The longer the wait, the cheaper is each
/// hour.
int getCrystalsByTime(const Costs& costs, Seconds left);

}  // namespace ravel
