// What cards and hero levels add to a unit, as plain values. A unit reads them only once, when it
// is created.
#pragma once

#include <array>

#include "engine/Record.h"
#include "services/constants/UnitType.h"

namespace ravel {

/// Units, data and icons use the same names.
enum class Stat { damage, maxHp, hpRegen, armor, magicArmor, range, speed };

inline constexpr std::array ALL_STATS{Stat::damage,     Stat::maxHp, Stat::hpRegen, Stat::armor,
                                      Stat::magicArmor, Stat::range, Stat::speed};

std::string_view nameOf(Stat stat);

/// An amount for each stat, at first 0.
class Stats {
public:
    double& operator[](Stat stat) { return amounts_[static_cast<std::size_t>(stat)]; }
    double operator[](Stat stat) const { return amounts_[static_cast<std::size_t>(stat)]; }

    Stats& operator+=(const Stats& other);
    friend bool operator==(const Stats&, const Stats&) = default;

private:
    std::array<double, ALL_STATS.size()> amounts_{};
};

/// What one card gives to a unit, or several cards together.
struct Gains {
    Stats stats{};
    /// Records for `addSpells`, with the numbers for the card's level.
    std::vector<Record> spells{};
    /// Each entry is a share by which the pause between two attacks gets shorter; see
    /// `cutReloading`.
    std::vector<double> reloadCuts{};
    std::vector<std::string> immunity{};
    std::optional<std::string> moveCommand{};
    /// The types of units that accompany the unit.
    std::vector<int> pets{};

    /// Applies the cuts one after the other. Each removes its share, rounded down, of what is left.
    int cutReloading(int reloading) const;
    Gains& operator+=(const Gains& other);
};

}  // namespace ravel
