// Who comes down which road in which wave. Plain values, from data/waves or from FindBestUnits.
#pragma once

#include <vector>

namespace ravel {

/// `count` units of one type, or `count` empty places for type 0. One of either comes every
/// `LevelRules::generateTime` ticks.
struct WaveGroup {
    int type = 0;
    int count = 0;

    bool isPause() const { return type == 0; }
    friend bool operator==(WaveGroup, WaveGroup) = default;
};
/// Who comes down one road in one wave. An unused road has no group, or only {0, 0}.
using WaveLine = std::vector<WaveGroup>;
/// A line for each road.
using Wave = std::vector<WaveLine>;
using WaveTable = std::vector<Wave>;

}  // namespace ravel
