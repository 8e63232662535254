// A way through points, measured by its length, so that what follows it keeps an even pace however
// the points are spaced.
#pragma once

#include "engine/Node.h"

namespace ravel {

class Trail {
public:
    /// Straight from each point to the next; there must be at least one.
    explicit Trail(std::vector<Vec2> points);
    /// Through the same points without corners.
    static Trail smooth(const std::vector<Vec2>& points);

    const std::vector<Vec2>& points() const { return points_; }
    float length() const { return distances_.back(); }
    /// At that share of its length. Below 0 and above 1 it goes straight on.
    Vec2 at(float share) const;
    /// The direction there, in degrees.
    float angleAt(float share) const;

private:
    std::size_t legAt(float share) const;

    std::vector<Vec2> points_;
    std::vector<float> distances_;
};

enum class Heading { Kept, Ahead };

/// A tween that leads the object along the trail.
Handle follow(Scope& scope, const Ref<Node>& node, Duration length, Trail trail, Motion motion = {},
              Heading heading = Heading::Kept);

}  // namespace ravel
