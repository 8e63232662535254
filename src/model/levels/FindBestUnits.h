// Generates waves from a wave set. Each wave has a budget of toughness that grows with its number.
// The same arguments and the same state of `random` must give the same waves on every machine,
// since tournaments depend on it: never change the order of the random draws.
#pragma once

#include "engine/Random.h"
#include "model/levels/WaveSet.h"
#include "model/levels/WaveTable.h"

namespace ravel::FindBestUnits {

struct Options {
    int lines = 1;
    int waves = 1;
    /// If true, every road has an additional pause at the beginning of each wave, except for the
    /// first. Its length mostly differs from road to road, so the enemies don't come on all roads
    /// at once.
    bool isStaggered = true;
};

WaveTable getLevelEnemys(const WaveSet& set, Options options, Random& random);

/// Removes the pause at the beginning of each line.
WaveTable removeStartPauses(WaveTable table);

/// Returns the budget of a wave. Waves count from 1.
double getSurvivalWaveHps(int wave, const WaveSet& set);

}  // namespace ravel::FindBestUnits
