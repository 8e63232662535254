// For what a thumb slides on more than on a button: controls on a field or in a ring, or a row as
// wide as its window.
#pragma once

#include "engine/Node.h"

namespace ravel {

/// Makes `control` take every phase, and calls back when a finger that came down on it is lifted on
/// it, however far it has slid there.
void onRelease(Node& control, Callback callback);

}  // namespace ravel
