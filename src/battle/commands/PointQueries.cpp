#include "battle/commands/PointQueries.h"

namespace ravel {

std::optional<WayPoint> getClosedWayPoint(const Path& way, Vec2 place) {
    constexpr float FARTHEST = 1024;
    if (way.size() == 0) return std::nullopt;
    const int i = way.nearest(place);
    if (dist2(way.point(i), place) >= FARTHEST * FARTHEST) return std::nullopt;
    return WayPoint{i, way.point(i)};
}

std::vector<Vec2> getMapPointsArray(PathFinder& finder, Vec2 start, Vec2 end) {
    const std::optional<Cell> from = finder.findPoint(getMapPoint(start), PathFinder::NEARBY);
    const std::optional<Cell> to = finder.findPoint(getMapPoint(end), PathFinder::NEARBY);
    std::vector<Vec2> points;
    if (!from || !to) return points;
    for (const Cell cell : finder.findWay(*from, *to)) points.push_back(getLevelPoint(cell));
    return points;
}

}  // namespace ravel
