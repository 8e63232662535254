// Reads data files whose keys are numbers, such as waves and steps.
#pragma once

#include "engine/Record.h"

namespace ravel {

/// The members of an object, in the order of the file. Throws if a key isn't an integer of at least
/// `first`.
std::vector<std::pair<int, Record>> numberedMembers(const Record& object, int first = 1);

}  // namespace ravel
