/*
 * Merges what several cards give into one set of gains, and shortens the pause between attacks by
 * the collected cuts. Stats are added up and lists are joined, but the order of merging still
 * matters for the cuts and for the move command.
 */
#include "model/cards/Gains.h"

#include <algorithm>

namespace ravel {
namespace {

// The names must stand in the order of the enumerators of `Stat`, because `nameOf` uses the
// enumerator's number as the index.
constexpr std::array<std::string_view, ALL_STATS.size()> STAT_NAMES{
    "damage", "maxHp", "hpRegen", "armor", "magicArmor", "range", "speed"};

template <class T>
void append(std::vector<T>& list, const std::vector<T>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

}  // namespace

std::string_view nameOf(Stat stat) { return STAT_NAMES[static_cast<std::size_t>(stat)]; }

Stats& Stats::operator+=(const Stats& other) {
    for (const Stat stat : ALL_STATS) (*this)[stat] += other[stat];
    return *this;
}

// Rounding makes the order count: 101 with the cuts 0.5 and 0.25 becomes 51, then 39, but with
// 0.25 first it becomes 76, then 38.
int Gains::cutReloading(int reloading) const {
    for (const double cut : reloadCuts) reloading -= static_cast<int>(reloading * cut);
    return reloading;
}

Gains& Gains::operator+=(const Gains& other) {
    stats += other.stats;
    append(spells, other.spells);
    append(reloadCuts, other.reloadCuts);
    append(pets, other.pets);
    for (const std::string& effect : other.immunity) {
        if (std::ranges::find(immunity, effect) == immunity.end()) immunity.push_back(effect);
    }
    // The command merged last wins; gains without one leave the earlier command in place.
    if (other.moveCommand) moveCommand = other.moveCommand;
    return *this;
}

}  // namespace ravel
