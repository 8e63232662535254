// Numbers that data gives in one of two ways.
#pragma once

#include <cmath>

namespace ravel {

/// From `points` up the number itself, below that so large a share of `whole`; also downwards.
inline double amountOf(double given, double whole, double points = 1) {
    return std::abs(given) >= points ? given : given * whole;
}

}  // namespace ravel
