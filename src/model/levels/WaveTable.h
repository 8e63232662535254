// Who comes down which road in which wave. Plain values, from data/waves or from FindBestUnits.
#pragma once

#include <vector>

namespace ravel {

/// `count` slots of one unit type; type 0 is a pause.
struct WaveGroup {
    int type = 0;
    int count = 0;

    friend bool operator==(WaveGroup, WaveGroup) = default;
};
/// Who comes down one road in one wave. An unused road has no group, or only {0, 0}.
using WaveLine = std::vector<WaveGroup>;
/// A line for each road.
using Wave = std::vector<WaveLine>;
using WaveTable = std::vector<Wave>;

}  // namespace ravel
