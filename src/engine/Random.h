// Chance that is the same on every machine for the same seed. A battle has a generator of its
// own; everything else shares the game's.
#pragma once

#include <cstdint>
#include <utility>

#include "engine/Geometry.h"

namespace ravel {

/// Never draw twice in one expression: the order in which arguments are worked out is up to the
/// compiler.
class Random {
public:
    explicit Random(std::uint64_t seed) : state_(seed) {}

    std::uint64_t next() {
        std::uint64_t mixed = state_ += 0x9e3779b97f4a7c15;
        mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
        return mixed ^ mixed >> 31;
    }

    /// From `low` to `high`, both included; `low` if there is nothing between them.
    int integer(int low, int high) {
        if (high <= low) return low;
        const auto count = static_cast<std::uint64_t>(std::int64_t{high} - low + 1);
        return static_cast<int>(low + static_cast<std::int64_t>((next() >> 32) * count >> 32));
    }

    /// A whole number, as a coordinate.
    float offset(int low, int high) { return static_cast<float>(integer(low, high)); }

    /// A way of whole steps, up to `reach` to either side and as far up or down.
    Vec2 scatter(int reach) {
        const float x = offset(-reach, reach);
        return {x, offset(-reach, reach)};
    }

    /// From 0 up to, but without, 1.
    double real() { return static_cast<double>(next() >> 11) * 0x1p-53; }

    bool chance(double share) { return real() < share; }
    int sign() { return integer(0, 1) * 2 - 1; }

    /// One of the entries of a list that is not empty.
    template <class List>
    decltype(auto) pick(List& list) {
        return list[integer(0, static_cast<int>(list.size()) - 1)];
    }

    template <class List>
    void shuffle(List& list) {
        for (int i = static_cast<int>(list.size()) - 1; i > 0; --i) {
            std::swap(list[i], list[integer(0, i)]);
        }
    }

private:
    std::uint64_t state_;
};

}  // namespace ravel
