// Companions: units that belong to another unit, get the same orders as their owner and die with
// him. They are linked only by `friendParent` and `friendChildsArray` of the two units.
#pragma once

#include <optional>
#include <string>

#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct Friend {
    int type = 0;
    bool isRestartable = false;      ///< the companion returns ten seconds after its death
    std::string effect{};            ///< an effect that is shown each time it appears
    std::string sound{};             ///< played only when it first appears
    std::optional<Vec2> position{};  ///< default: beside its owner

    /// A companion as cards give it to a unit.
    static Friend pet(int type) {
        return {.type = type, .isRestartable = true, .effect = "manEffects/TPEffect"};
    }
};

/// Returns null if the owner is dead.
GameUnit* createFriend(GameUnit& owner, const Friend& wanted);

/// Called when a unit leaves the battle: kills its companions, and removes it from its owner's
/// list.
void partFromFriends(GameUnit& man);

}  // namespace ravel
