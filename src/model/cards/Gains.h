// What cards and hero levels add to a unit, as plain values. A unit takes them once, when it is
// made.
#pragma once

#include <array>

#include "engine/Record.h"
#include "services/constants/UnitType.h"

namespace ravel {

/// Spelt as the unit's fields, the data's keys and the icons are.
enum class Stat { damage, maxHp, hpRegen, armor, magicArmor, range, speed };

inline constexpr std::array ALL_STATS{Stat::damage,     Stat::maxHp, Stat::hpRegen, Stat::armor,
                                      Stat::magicArmor, Stat::range, Stat::speed};

std::string_view nameOf(Stat stat);

/// An amount of every stat, 0 at first.
class Stats {
public:
    double& operator[](Stat stat) { return amounts_[static_cast<std::size_t>(stat)]; }
    double operator[](Stat stat) const { return amounts_[static_cast<std::size_t>(stat)]; }

    Stats& operator+=(const Stats& other);
    friend bool operator==(const Stats&, const Stats&) = default;

private:
    std::array<double, ALL_STATS.size()> amounts_{};
};

/// Of one card, or of several together.
struct Gains {
    Stats stats{};
    /// Entries for `addSpells`, with the numbers of their card's level.
    std::vector<Record> spells{};
    /// Each is the share by which the pause between two blows gets shorter; see `cutReloading`.
    std::vector<double> reloadCuts{};
    std::vector<std::string> immunity{};
    std::optional<std::string> moveCommand{};
    /// Unit types of companions.
    std::vector<int> pets{};

    /// Each cut takes its share, rounded down, of what those before it have left.
    int cutReloading(int reloading) const;
    Gains& operator+=(const Gains& other);
};

}  // namespace ravel
