#include "battle/commands/UnitQueries.h"

#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

// Stable without asking for memory; the lists are short.
template <class Key>
void sortBy(std::vector<GameUnit*>& units, Key key) {
    for (auto next = units.begin(); next != units.end(); ++next) {
        std::rotate(std::ranges::upper_bound(units.begin(), next, key(*next), {}, key), next,
                    next + 1);
    }
}

}  // namespace

std::vector<GameUnit*> findUnits(GameEngine& battle, const UnitQuery& query) {
    std::vector<GameUnit*> units;
    for (GameUnit* unit : battle.manArray()) {
        if ((unit->team == query.team) != query.isFriend || unit->isDead) continue;
        const Vec2 point = query.isHarts ? unit->hartPoint() : unit->position();
        if (dist2(point, query.centre) >= query.radius * query.radius) continue;
        if (units.empty()) units.reserve(32);
        units.push_back(unit);
    }

    const auto distance = [&](const GameUnit* unit) {
        return dist2(unit->position(), query.centre);
    };
    if (query.order == UnitOrder::Nearest) sortBy(units, distance);
    if (query.order == UnitOrder::Shuffled) battle.random.shuffle(units);
    if (query.order == UnitOrder::Danger) {
        sortBy(units, [&](const GameUnit* unit) {
            return std::pair(!unit->isBot,
                             unit->isBot ? static_cast<float>(unit->pointsLeft()) : distance(unit));
        });
    }
    if (std::ssize(units) > query.count) units.resize(std::max(0, query.count));
    std::erase_if(units, [&](const GameUnit* unit) {
        return (query.noFlying && unit->isFlying) || (query.noInvisible && unit->isInvisible) ||
               (query.noSpirits && unit->isSpirit);
    });
    return units;
}

GameUnit* firstFree(const std::vector<GameUnit*>& units) {
    const auto found = std::ranges::find(units, false, &GameUnit::isInMeleBattle);
    return found == units.end() ? nullptr : *found;
}

GameUnit* unitForMelle(const std::vector<GameUnit*>& units) {
    GameUnit* free = firstFree(units);
    return free || units.empty() ? free : units.front();
}

}  // namespace ravel
