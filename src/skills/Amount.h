// Helpers for numbers that the data may give either as an amount or as a share of something.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

/// Returns `given` if it is an amount: at least `smallest`, or at most `-smallest`. Anything
/// between is a share of `whole`.
inline double amountOf(double given, double whole, double smallest = 1) {
    return std::abs(given) >= smallest ? given : given * whole;
}

/// The same for positive numbers, except that 1 means all of `whole`.
inline double amountAboveAll(double given, double whole) {
    return given > 1 ? given : given * whole;
}

/// The entry's `damage`. If it has none, the unit's own damage is rolled instead.
inline double damageOf(const Record& entry, GameUnit& man) {
    const std::optional<double> damage = entry.maybe<double>("damage");
    return damage ? *damage : man.getDemage();
}

}  // namespace ravel
