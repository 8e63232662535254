// What generated waves are made from: how strong they are, and who may come. A plain value
// (data/waves/README.md explains the keys), which a start window copies before it makes it harder.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace ravel {

class Record;

struct WaveSet {
    /// The figures are the set's own tuning, not those of the unit.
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
    /// At least two, by rising `hps`.
    std::vector<Enemy> melleEnemys{};
    /// None of these three is empty.
    std::vector<int> distEnemys{};
    std::vector<int> supports{};
    std::vector<Enemy> flyEnemys{};

    double SurvivalManHpUp = 0;
    int SurvivalLevelStartMoney = 0;
    int dayAddMoneyCount = 0;
    int dayAddHpsCount = 0;
};

/// All sets of data/waves/sets.json, without the one that only lends its keys to the others.
std::map<std::string, WaveSet> readWaveSets(const Record& file);

}  // namespace ravel
