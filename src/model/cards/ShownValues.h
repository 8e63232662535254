// The numbers that windows tell about a card or a skill. They are worked out from those that the
// battle uses, so the two can't drift apart (data/cards/README.md, "Shown values").
#pragma once

#include "engine/Record.h"

namespace ravel {

struct ShownValue {
    std::string key;     ///< names its icon and its tooltip
    double value = 0;    ///< times in seconds, chances in percent
    std::string sign{};  ///< stands after it in place of the unit that its key has

    friend bool operator==(const ShownValue&, const ShownValue&) = default;
};

/// `list` says what to show, and `numbers` holds the values by level that it refers to.
std::vector<ShownValue> readShownValues(const Record& list, const Record& numbers, int level);

}  // namespace ravel
