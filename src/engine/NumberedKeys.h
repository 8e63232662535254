// For shipped data whose keys are numbers: waves, steps, kinds.
#pragma once

#include "engine/Record.h"

namespace ravel {

/// The keys and values of an object, in the order of the file. Fails at a key that is no whole
/// number from `first` on.
std::vector<std::pair<int, Record>> numberedMembers(const Record& object, int first = 1);

}  // namespace ravel
