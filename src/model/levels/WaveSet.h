// How strong generated waves are, and which enemies they can contain; data/waves/README.md explains
// the keys. Start windows change a copy of a set to make its waves harder.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace ravel {

class Record;

struct WaveSet {
    /// `hps` and `dps` are only used to generate waves. They aren't the unit's own numbers.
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
    /// None of the next three lists is empty.
    std::vector<int> distEnemys{};
    std::vector<int> supports{};
    std::vector<Enemy> flyEnemys{};

    double SurvivalManHpUp = 0;
    int SurvivalLevelStartMoney = 0;
    int dayAddMoneyCount = 0;
    int dayAddHpsCount = 0;
};

/// Reads all sets of data/waves/sets.json, except the one with the defaults for all others.
std::map<std::string, WaveSet> readWaveSets(const Record& file);

}  // namespace ravel
