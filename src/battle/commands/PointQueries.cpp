/*
 * Finds the road point nearest to a place. An empty road is answered before the search, and
 * squared distances save a root.
 */
#include "battle/commands/PointQueries.h"

namespace ravel {

std::optional<WayPoint> getClosedWayPoint(const Path& way, Vec2 place) {
    constexpr float FARTHEST = 1024;
    if (way.size() == 0) return std::nullopt;
    const int i = way.nearest(place);
    if (dist2(way.point(i), place) >= FARTHEST * FARTHEST) return std::nullopt;
    return WayPoint{i, way.point(i)};
}

}  // namespace ravel
