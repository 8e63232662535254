// Numbers that data gives in one of two ways.
#pragma once

#include "battle/units/GameUnit.h"

namespace ravel {

/// `given` itself if it is at least `points`, plus or minus; else it is a share of `whole`.
inline double amountOf(double given, double whole, double points = 1) {
    return std::abs(given) >= points ? given : given * whole;
}

/// The same where 1 still means all of it.
inline double amountAboveAll(double given, double whole) {
    return given > 1 ? given : given * whole;
}

/// What the entry says, or else a roll of the unit's own damage.
inline double damageOf(const Record& entry, GameUnit& man) {
    const std::optional<double> damage = entry.maybe<double>("damage");
    return damage ? *damage : man.getDemage();
}

}  // namespace ravel
