/*
 * Turns the state names from a unit's data into factories, and provides two checks for states of
 * towers' units and shooters. `makeStates` looks up each name in the tables of the other source
 * files and calls the function stored there.
 */
#include "battle/ai/StateKinds.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"

namespace ravel {
namespace {

const StateKind& kindOf(const std::string& name) {
    // The first match wins, so names should differ across all tables.
    for (const auto kinds : {attackStates(), approachStates(), moveStates(), idleStates()}) {
        const auto found = std::ranges::find(kinds, name, &StateKind::name);
        if (found != kinds.end()) return *found;
    }
    throw DataError("There is no state " + name);
}

}  // namespace

StateList makeStates(GameUnit& man, std::span<const std::string> names) {
    StateList states;
    states.reserve(names.size());
    // Keeps the order of the names.
    for (const std::string& name : names) states.push_back(kindOf(name).make(man));
    return states;
}

bool isAwayFromTower(const GameUnit& man, float share) {
    const Tower* tower = man.parentTower;
    return tower && !ifIsOnPoint(man, tower->spot, tower->attackDistance * share);
}

Condition standWhen(GameUnit& man, Condition isOver) {
    return [&man, isOver = std::move(isOver)] {
        if (!isOver()) return false;
        // A unit that isn't idle keeps its clip.
        if (man.isIdle()) man.loadSkin(man.anim_stay.get());
        return true;
    };
}

}  // namespace ravel
