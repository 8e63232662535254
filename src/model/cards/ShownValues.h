// The numbers that windows show about cards and skills. Most of them are calculated from the
// numbers that battles use, so that both always agree (see "Shown values" in data/cards/README.md).
#pragma once

#include "engine/Record.h"

namespace ravel {

struct ShownValue {
    std::string key;     ///< also selects its icon and its tooltip
    double value = 0;    ///< times are in seconds, probabilities in percent
    std::string sign{};  ///< shown behind the value instead of the key's own unit

    friend bool operator==(const ShownValue&, const ShownValue&) = default;
};

/// Returns the values that `list` names. If the list itself contains no number, it is read from
/// `numbers`. Both can contain a number for each level.
std::vector<ShownValue> readShownValues(const Record& list, const Record& numbers, int level);

}  // namespace ravel
