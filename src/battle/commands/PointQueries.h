// Questions about roads, routes and lines.
#pragma once

#include "battle/PathFinder.h"
#include "battle/Way.h"

namespace ravel {

struct WayPoint {
    int i;
    Vec2 point;
};

/// The point of a road that is nearest to `place`, unless all are 1024 or more away.
std::optional<WayPoint> getClosedWayPoint(const Path& way, Vec2 place);

/// The middles of the cells after `start` up to `end`; none if one can't walk there.
std::vector<Vec2> getMapPointsArray(PathFinder& finder, Vec2 start, Vec2 end);

}  // namespace ravel
