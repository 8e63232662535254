// Numbers that data gives in one of two ways.
#pragma once

#include <cmath>

#include "battle/units/GameUnit.h"

namespace ravel {

/// From `points` up, `given` is the amount itself, else a share of `whole`. It may be negative.
inline double amountOf(double given, double whole, double points = 1) {
    return std::abs(given) >= points ? given : given * whole;
}

/// To the next whole number; 0.6 of 35 is 21, though a machine may make it a trace more.
inline double roundUp(double value) { return std::ceil(value - 1e-9); }

/// What the entry says, or else a roll of the unit's own damage.
inline double damageOf(const Record& entry, GameUnit& man) {
    const std::optional<double> damage = entry.maybe<double>("damage");
    return damage ? *damage : man.getDemage();
}

}  // namespace ravel
