// Defines how strong generated waves are, and which enemies they can contain. data/waves/README.md
// explains the keys. Side battles change a copy of a set to make the waves harder.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace ravel {

class Record;

struct WaveSet {
    /// These `hps` and `dps` are only used to generate waves. The unit in the battle has other
    /// numbers.
    struct Enemy {
        int type = 0;
        double hps = 0;
        double dps = 0;
    };

    int SurvivalLastLevelPick = 1;
    double SurvivalStartHps = 0;
    double SurvivalNextHpsCoeficient = 1;
    int BossWave = 10;
    std::vector<int> bosesArray{};
    /// Has at least two entries, sorted by rising `hps`.
    std::vector<Enemy> melleEnemys{};
    /// `distEnemys`, `supports` and `flyEnemys` are never empty.
    std::vector<int> distEnemys{};
    std::vector<int> supports{};
    std::vector<Enemy> flyEnemys{};

    double SurvivalManHpUp = 0;
    int SurvivalLevelStartMoney = 0;
    int dayAddMoneyCount = 0;
    int dayAddHpsCount = 0;
};

/// Reads all sets of data/waves/sets.json. The set that only contains the default values isn't
/// returned.
std::map<std::string, WaveSet> readWaveSets(const Record& file);

}  // namespace ravel
