// Makes waves out of a wave set: each spends a budget of toughness that grows with its number. The
// same arguments and the same state of `random` give the same table on every machine, which
// tournaments rely on: the order of the draws must never change.
#pragma once

#include "engine/Random.h"
#include "model/levels/WaveSet.h"
#include "model/levels/WaveTable.h"

namespace ravel::FindBestUnits {

struct Options {
    int lines = 1;
    int waves = 1;
    /// Roads open later, and one after another. Otherwise each still begins with a short pause.
    bool isStaggered = true;
};

WaveTable getLevelEnemys(const WaveSet& set, Options options, Random& random);

/// Without the pause that opens a line.
WaveTable removeStartPauses(WaveTable table);

/// The budget of a wave, counted from 1.
double getSurvivalWaveHps(int wave, const WaveSet& set);

}  // namespace ravel::FindBestUnits
