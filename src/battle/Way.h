// The roads of a battle. Their ends are moved just outside the visible field, depending on the
// screen.
#pragma once

#include "model/levels/Field.h"

namespace ravel {

/// One of the battle's roads; exists as long as the battle. Points and lines are counted from 1, as
/// in the data.
class Path {
public:
    Path(const Road& points, int line) : points_(&points), line_(line) {}

    int line() const { return line_; }
    int size() const { return static_cast<int>(points_->size()); }
    /// If `number` is too small or too large, returns the first or last point.
    Vec2 point(int number) const { return (*points_)[std::clamp(number, 1, size()) - 1]; }
    /// Returns the number of the point nearest to `place`.
    int nearest(Vec2 place) const;
    /// Returns the point where a unit continues that left the road at point `from` and returns at
    /// `place`. If the road crosses itself there, this is the part nearer to `from` along the road;
    /// otherwise the unit could walk the same loop forever.
    int resume(Vec2 place, int from) const;

private:
    const Road* points_;
    int line_;
};

class Way {
public:
    /// `indent`: visible width of the field on each side of the design area.
    Way(std::vector<Road> roads, float indent);

    int getLinesCount() const { return static_cast<int>(roads_.size()); }
    Path getWay(int line) const { return {roads_.at(line - 1), line}; }
    /// All points of all roads, one road after another.
    std::vector<Vec2> getAllLevelWayPoints() const;
    /// Not used by the game yet.
    bool isOnRoad(Vec2 place) const;

    struct Nearest {
        Path way;
        int i;
    };
    /// Searches every tenth point of all roads, or of one line. If all are far away, returns the
    /// first road.
    Nearest getClosedWay(Vec2 place, std::optional<int> line = std::nullopt) const;

private:
    std::vector<Road> roads_;
};

}  // namespace ravel
