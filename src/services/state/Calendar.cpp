#include "services/state/Calendar.h"

#include <ctime>

namespace ravel {

Seconds Calendar::now() const { return (moment_ ? *moment_ : std::time(nullptr)) + shift_; }

}  // namespace ravel
