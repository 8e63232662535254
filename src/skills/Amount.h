// Helpers for numbers that the data may give either as an amount or as a share of something.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

/// Returns `given` if it is an amount: at least `smallest`, or at most `-smallest`. Anything
/// between is a share of `whole`.
inline double amountOf(double given, double whole, double smallest = 1) {
    return std::abs(given) >= smallest ? given : given * whole;
}

/// Like `amountOf`, but only for positive numbers, and if `given` is 1, returns all of `whole`.
inline double amountAboveAll(double given, double whole) {
    return given > 1 ? given : given * whole;
}

/// Returns the entry's `damage`. If the entry has none, returns a new random damage of the unit's
/// normal attack.
inline double damageOf(const Record& entry, GameUnit& man) {
    const std::optional<double> damage = entry.maybe<double>("damage");
    return damage ? *damage : man.getDemage();
}

}  // namespace ravel
