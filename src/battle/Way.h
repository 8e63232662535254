// A battle's roads as its units walk them: their ends lie just out of sight, whatever the screen.
#pragma once

#include "model/levels/Field.h"

namespace ravel {

/// A view of one road; it lives as long as its battle. Points and lines count from 1, as in the
/// data.
class Path {
public:
    Path(const Road& points, int line) : points_(&points), line_(line) {}

    int line() const { return line_; }
    int size() const { return static_cast<int>(points_->size()); }
    /// A number beyond either end gives that end.
    Vec2 point(int number) const { return (*points_)[std::clamp(number, 1, size()) - 1]; }
    /// The number of the point nearest to `place`.
    int nearest(Vec2 place) const;
    /// For one who has left the road at point `from` and comes back to it at `place`: where a road
    /// crosses itself this is the passage that is nearer to `from` along the road. The other one
    /// could send him round the same loop again and again.
    int resume(Vec2 place, int from) const;

private:
    const Road* points_;
    int line_;
};

class Way {
public:
    /// `indent`: how much of the field is seen on either side of the design area.
    Way(std::vector<Road> roads, float indent);

    int getLinesCount() const { return static_cast<int>(roads_.size()); }
    Path getWay(int line) const { return {roads_.at(line - 1), line}; }
    /// Road after road.
    std::vector<Vec2> getAllLevelWayPoints() const;
    /// Nothing in the game asks this yet.
    bool isOnRoad(Vec2 place) const;

    struct Nearest {
        Path way;
        int i;
    };
    /// Looks at every tenth point of every road, or of that line only. Far from all, the first
    /// road.
    Nearest getClosedWay(Vec2 place, std::optional<int> line = std::nullopt) const;

private:
    std::vector<Road> roads_;
};

}  // namespace ravel
