/*
 * Turns points into straight legs and adds up their lengths, so that a share of the whole length
 * can be mapped to a leg and a place on it. Curves are first cut into short legs and then treated
 * the same way. Following a trail is an animation that sets a node's position from the share.
 */
#include "engine/Trail.h"

namespace ravel {

Trail::Trail(std::vector<Vec2> points) : points_(std::move(points)), distances_{0} {
    points_.erase(std::unique(points_.begin(), points_.end()), points_.end());
    // There is always at least one leg, if only of length 0. An empty list makes `at` throw.
    if (points_.size() < 2) points_.resize(2, Vec2(points_.at(0)));
    for (std::size_t i = 1; i < points_.size(); ++i) {
        distances_.push_back(distances_.back() + (points_[i] - points_[i - 1]).length());
    }
}

// At each point the curve runs parallel to the line between that point's neighbours.
Trail Trail::smooth(const std::vector<Vec2>& points) {
    constexpr int PIECES = 12;
    std::vector<Vec2> curve{points.at(0)};
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 from = points[i];
        const Vec2 to = points[i + 1];
        // At both ends of the trail the end point itself stands in for the missing neighbour.
        const Vec2 out = from + (to - points[i > 0 ? i - 1 : 0]) / 6;
        const Vec2 in = to - (points[std::min(i + 2, points.size() - 1)] - from) / 6;
        for (int piece = 1; piece <= PIECES; ++piece) {
            const float t = static_cast<float>(piece) / PIECES;
            const float s = 1 - t;
            curve.push_back(from * (s * s * s) + out * (3 * s * s * t) + in * (3 * s * t * t) +
                            to * (t * t * t));
        }
    }
    return Trail(std::move(curve));
}

std::size_t Trail::legAt(float share) const {
    // The outer distances are left out of the search, so shares beyond the ends get the first or
    // last leg. With distances 0, 10 and 30, share 0.5 means 15 and gives leg 1.
    const auto second = distances_.begin() + 1;
    return static_cast<std::size_t>(
        std::upper_bound(second, distances_.end() - 1, share * length()) - second);
}

Vec2 Trail::at(float share) const {
    const std::size_t leg = legAt(share);
    const float own = distances_[leg + 1] - distances_[leg];
    // Gives the exact end, and avoids dividing by a leg length of 0.
    if (share == 1 || own == 0) return points_[leg + 1];
    return lerp(points_[leg], points_[leg + 1], (share * length() - distances_[leg]) / own);
}

float Trail::angleAt(float share) const {
    const std::size_t leg = legAt(share);
    return angleOf(points_[leg + 1] - points_[leg]);
}

Handle follow(Scope& scope, const Ref<Node>& node, Duration length, Trail trail, Motion motion,
              Heading heading) {
    const auto lead = [&object = *node, trail = std::move(trail), heading](float share) {
        object.setPosition(trail.at(share));
        if (heading == Heading::Ahead) object.rotation = trail.angleAt(share);
    };
    return scope.animate(node, length, lead, motion);
}

}  // namespace ravel
