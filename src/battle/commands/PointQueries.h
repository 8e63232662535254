// Questions about roads.
#pragma once

#include "battle/Way.h"

namespace ravel {

struct WayPoint {
    int i;
    Vec2 point;
};

/// The point of a road that is nearest to `place`, unless all are 1024 or more away.
std::optional<WayPoint> getClosedWayPoint(const Path& way, Vec2 place);

}  // namespace ravel
