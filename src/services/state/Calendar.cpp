/*
 * Adds the shift to the fixed moment or the device's time.
 */
#include "services/state/Calendar.h"

#include <algorithm>
#include <ctime>

namespace ravel {

Seconds Calendar::now() const {
    return std::max<Seconds>((moment_ ? *moment_ : std::time(nullptr)) + shift_, 1);
}

}  // namespace ravel
