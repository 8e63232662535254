// Searches for points on roads.
#pragma once

#include "battle/Way.h"

namespace ravel {

struct WayPoint {
    int i;
    Vec2 point;
};

/// Returns the point of the road that is nearest to `place`, or nothing if all are at least 1024
/// away.
std::optional<WayPoint> getClosedWayPoint(const Path& way, Vec2 place);

}  // namespace ravel
