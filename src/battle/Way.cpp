#include "battle/Way.h"

#include "engine/ScreenGeometry.h"

namespace ravel {

int Path::nearest(Vec2 place) const {
    const auto found =
        std::ranges::min_element(*points_, {}, [place](Vec2 p) { return dist2(p, place); });
    return static_cast<int>(found - points_->begin()) + 1;
}

int Path::resume(Vec2 place, int from) const {
    // A part of the road can be the right one even if it is this much farther from `place` than the
    // nearest point.
    constexpr float EXTRA_DISTANCE = 30;
    const auto distance = [&](int number) { return (point(number) - place).length(); };
    int best = nearest(place);
    const float limit = distance(best) + EXTRA_DISTANCE;
    for (int number = 1; number <= size(); ++number) {
        const float here = distance(number);
        const bool isNearerThanNeighbours = (number == 1 || here < distance(number - 1)) &&
                                            (number == size() || here <= distance(number + 1));
        const bool isBetter = std::abs(number - from) < std::abs(best - from);
        if (isNearerThanNeighbours && here < limit && isBetter) best = number;
    }
    return best;
}

Way::Way(std::vector<Road> roads, float indent) : roads_(std::move(roads)) {
    const float beyond = indent + 30;
    const auto isOutside = [](Vec2 point) { return point.x < 0 || point.x > GW; };
    const auto outOfSight = [beyond](Vec2 point) { return point.x < 0 ? -beyond : GW + beyond; };
    for (Road& road : roads_) {
        if (isOutside(road[0])) {
            road[1].x = outOfSight(road[0]);
            road[0].x = road[1].x;
        }
        if (isOutside(road.back())) road.back().x = outOfSight(road.back());
        // A unit that goes on after a fight continues two points ahead. The additional points keep
        // it from skipping the exit.
        road.insert(road.end(), 3, Vec2(road.back()));
    }
}

std::vector<Vec2> Way::getAllLevelWayPoints() const {
    std::vector<Vec2> points;
    for (const Road& road : roads_) points.insert(points.end(), road.begin(), road.end());
    return points;
}

bool Way::isOnRoad(Vec2 place) const {
    constexpr float HALF_WIDTH = 35, BETWEEN_POINTS = 10;
    // Only every second point is checked. If `place` is beside a point that isn't, the nearest
    // checked point is one point farther along the road.
    constexpr float REACH2 = HALF_WIDTH * HALF_WIDTH + BETWEEN_POINTS * BETWEEN_POINTS;
    const std::vector<Vec2> points = getAllLevelWayPoints();
    for (std::size_t i = 0; i < points.size(); i += 2) {
        if (dist2(points[i], place) < REACH2) return true;
    }
    return false;
}

Way::Nearest Way::getClosedWay(Vec2 place, std::optional<int> line) const {
    constexpr float FARTHEST = 800;
    Nearest best{getWay(line.value_or(1)), 1};
    float leastDist2 = FARTHEST * FARTHEST;
    for (int number = line.value_or(1); number <= line.value_or(getLinesCount()); ++number) {
        const Path path = getWay(number);
        for (int i = 1; i <= path.size(); i += 10) {
            if (dist2(path.point(i), place) >= leastDist2) continue;
            leastDist2 = dist2(path.point(i), place);
            best = {path, i};
        }
    }
    return best;
}

}  // namespace ravel
