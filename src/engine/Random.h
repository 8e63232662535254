// Random numbers that are the same on every machine for the same seed. Each battle has its own
// generators, and so have the sounds; the rest of the game shares one.
#pragma once

#include <cstdint>
#include <utility>

#include "engine/Geometry.h"

namespace ravel {

/// Never call a generator twice in one expression, because the compiler may evaluate the calls in
/// any order.
class Random {
public:
    explicit Random(std::uint64_t seed) : state_(seed) {}

    std::uint64_t next() {
        std::uint64_t mixed = state_ += 0x9e3779b97f4a7c15;
        mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
        return mixed ^ mixed >> 31;
    }

    /// A random integer from `low` to `high`, including both. Returns `low` if `high` isn't
    /// greater.
    int integer(int low, int high) {
        if (high <= low) return low;
        const auto count = static_cast<std::uint64_t>(std::int64_t{high} - low + 1);
        return static_cast<int>(low + static_cast<std::int64_t>((next() >> 32) * count >> 32));
    }

    /// A random integer as a float, for coordinates.
    float offset(int low, int high) { return static_cast<float>(integer(low, high)); }

    /// A random offset in whole units, up to `reach` in each direction.
    Vec2 scatter(int reach) {
        const float x = offset(-reach, reach);
        return {x, offset(-reach, reach)};
    }

    /// A random number of at least 0 and less than 1.
    double real() { return static_cast<double>(next() >> 11) * 0x1p-53; }

    bool chance(double share) { return real() < share; }
    int sign() { return integer(0, 1) * 2 - 1; }

    /// A random element of a list that isn't empty.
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
