/*
 * Finds units by side, radius, order and kind. `collectUnits` does the work for the searches here:
 * it gathers living units, sorts or shuffles them, cuts the list to `count` and then drops
 * unwanted kinds. `findUnits` returns that list, while `findUnit`, `countUnits` and
 * `bigBumCommand` keep it in a `ShortList` on the stack. Chains of targets are built by calling
 * `findUnit` again around the last unit found.
 */
#include "battle/commands/UnitQueries.h"

#include <array>
#include <memory_resource>

#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

// An insertion sort: it keeps the order of equal units and allocates no memory. The lists are
// short.
template <class Units, class Key>
void sortBy(Units& units, Key key) {
    for (auto next = units.begin(); next != units.end(); ++next) {
        // The part before `next` is already sorted. The upper bound lies behind equal units, so
        // the rotation puts `next` after them and their order is kept.
        std::rotate(std::ranges::upper_bound(units.begin(), next, key(*next), {}, key), next,
                    next + 1);
    }
}

/// Builds the chain by repeating `query` around its last unit. `isTaken` excludes units from being
/// next.
template <class IsTaken>
std::vector<GameUnit*> chainFrom(const GameUnit& man, GameUnit& first, int count, UnitQuery query,
                                 IsTaken isTaken) {
    std::vector<GameUnit*> chain{&first};
    query.team = man.team;
    // Stops early when the attacker or the chain's last unit is dead, so the result may be shorter
    // than `count`. It contains at least `first`.
    while (std::ssize(chain) < count && !man.isDead && !chain.back()->isDead) {
        query.centre = chain.back()->position();
        GameUnit* next = findUnit(man.battle, query,
                                  [&](const GameUnit& unit) { return !isTaken(chain, &unit); });
        if (!next) break;
        chain.push_back(next);
    }
    return chain;
}

template <class Units>
void collectUnits(Units& units, GameEngine& battle, const UnitQuery& query) {
    for (GameUnit* unit : battle.manArray()) {
        const bool isOnSide = (unit->team == query.team) == query.isFriend;
        if (!isOnSide || unit->isDead) continue;
        const Vec2 point = query.isHarts ? unit->hartPoint() : unit->position();
        // Compares squares to save the root. A unit exactly on the radius is outside.
        const bool isInRadius = dist2(point, query.centre) < query.radius * query.radius;
        if (!isInRadius) continue;
        // Reserves at the first hit, so a search that finds nobody allocates nothing.
        if (units.empty()) units.reserve(32);
        units.push_back(unit);
    }

    // Sorts by the feet even if the radius was measured to the hart point.
    const auto distanceToFeet = [&](const GameUnit* unit) {
        return dist2(unit->position(), query.centre);
    };
    if (query.order == UnitOrder::Nearest) sortBy(units, distanceToFeet);
    if (query.order == UnitOrder::Shuffled) battle.random.shuffle(units);
    if (query.order == UnitOrder::Danger) {
        sortBy(units, [&](const GameUnit* unit) {
            const bool isOffRoad = !unit->isBot;
            // `dangerOf` gives points left for bots but a squared distance for others, which can't
            // be compared. The flag in front keeps the groups apart, bots first.
            return std::pair(isOffRoad, dangerOf(*unit, query.centre));
        });
    }
    // The cut comes before the filter, so `count` limits the candidates and not the result: with
    // `count` 3 and `noFlying`, one flyer among the three nearest leaves two units, even if a
    // fourth walks close by. The maximum turns a negative `count` into an empty list.
    if (std::ssize(units) > query.count) units.resize(std::max(0, query.count));
    std::erase_if(units, [&](const GameUnit* unit) {
        const bool walksRoad = unit->isBot && unit->pointToGo;
        return (query.noFlying && unit->isFlying) || (query.noInvisible && unit->isInvisible) ||
               (query.noSpirits && unit->isSpirit) || (query.onlyWalkers && !walksRoad);
    });
}

/// Search results that aren't returned. They are stored on the stack, because skills search about
/// twenty times per tick.
struct ShortList {
    ShortList(GameEngine& battle, const UnitQuery& query) { collectUnits(units, battle, query); }

    // The order of the members matters: the resource uses the buffer and the vector uses the
    // resource, so each must be built before and destroyed after the next. If the buffer runs
    // full, the resource takes further memory from the heap.
    std::array<std::byte, 8192> buffer;
    std::pmr::monotonic_buffer_resource memory{buffer.data(), buffer.size()};
    std::pmr::vector<GameUnit*> units{&memory};
};

}  // namespace

std::vector<GameUnit*> findUnits(GameEngine& battle, const UnitQuery& query) {
    std::vector<GameUnit*> units;
    collectUnits(units, battle, query);
    return units;
}

// `isMeant` sees only what is left after the cut to `query.count`; without it the first unit is
// taken.
GameUnit* findUnit(GameEngine& battle, const UnitQuery& query,
                   const std::function<bool(const GameUnit&)>& isMeant) {
    const ShortList found(battle, query);
    const auto first = std::ranges::find_if(
        found.units, [&](const GameUnit* unit) { return !isMeant || isMeant(*unit); });
    return first == found.units.end() ? nullptr : *first;
}

int countUnits(GameEngine& battle, const UnitQuery& query) {
    return static_cast<int>(ShortList(battle, query).units.size());
}

Vec2 meleePoint(const GameUnit& man) {
    return man.position() + Vec2{MELEE_DISTANCE * static_cast<float>(man.leftOrRight()), 0};
}

UnitQuery groundEnemies(const GameUnit& man, float radius, int count) {
    return {.centre = man.position(),
            .radius = radius,
            .team = man.team,
            .count = count,
            .noFlying = true,
            .noSpirits = true};
}

UnitQuery visibleGroundEnemies(const GameUnit& man, float radius, int count, UnitOrder order) {
    UnitQuery query = groundEnemies(man, radius, count);
    query.order = order;
    query.noInvisible = true;
    return query;
}

GameUnit* randomEnemy(const GameUnit& man, float radius) {
    return findUnit(man.battle, {.centre = man.position(),
                                 .radius = radius,
                                 .team = man.team,
                                 .order = UnitOrder::Shuffled});
}

// The list is complete before the first call, so `damageFunction` may delete its unit without
// disturbing the loop. Returns whether there was a unit to call it for.
bool bigBumCommand(GameEngine& battle, const UnitQuery& query,
                   const std::function<void(GameUnit&)>& damageFunction) {
    const ShortList found(battle, query);
    for (GameUnit* unit : found.units) damageFunction(*unit);
    return !found.units.empty();
}

// The smaller the value, the greater the danger.
float dangerOf(const GameUnit& unit, Vec2 centre) {
    return unit.isBot ? static_cast<float>(unit.pointsLeft()) : dist2(unit.position(), centre);
}

// Takes the first match, so the order of the list decides who is preferred.
GameUnit* firstFree(const std::vector<GameUnit*>& units) {
    const auto found = std::ranges::find(units, false, &GameUnit::isInMeleBattle);
    return found == units.end() ? nullptr : *found;
}

// Falls back to the first unit when all are already in a melee, and returns null only for an empty
// list.
GameUnit* unitForMelle(const std::vector<GameUnit*>& units) {
    if (units.empty()) return nullptr;
    GameUnit* free = firstFree(units);
    return free ? free : units.front();
}

std::vector<GameUnit*> getMultyEnemys(const GameUnit& man, GameUnit& first, int count, float dist) {
    // The chain is shorter than `count` while it searches, so among `count` nearest units there is
    // one not yet taken, if so many are in reach.
    return chainFrom(man, first, count,
                     {.centre = {}, .radius = dist, .order = UnitOrder::Nearest, .count = count},
                     [](const auto& chain, const GameUnit* unit) {
                         return std::ranges::find(chain, unit) != chain.end();
                     });
}

std::vector<GameUnit*> getMultyEnemysKaski(const GameUnit& man, GameUnit& first, int count,
                                           float dist) {
    // Only the last unit is excluded, so of two candidates at least one fits. The chain may return
    // to earlier units, as in A, B, A.
    return chainFrom(man, first, count,
                     {.centre = {}, .radius = dist, .order = UnitOrder::Shuffled, .count = 2},
                     [](const auto& chain, const GameUnit* unit) { return unit == chain.back(); });
}

}  // namespace ravel
