// Companions: units that belong to another unit. They get their owner's orders and die with him.
// The link is the two units' `friendParent` and `friendChildsArray`, and nothing else.
#pragma once

#include <optional>
#include <string>

#include "engine/Geometry.h"

namespace ravel {

class GameUnit;

struct Friend {
    int type = 0;
    bool isRestartable = false;      ///< it comes back ten seconds after its death
    std::string effect{};            ///< shown whenever it arrives
    std::string sound{};             ///< heard only the first time
    std::optional<Vec2> position{};  ///< none: beside its owner

    /// As cards give them.
    static Friend pet(int type) {
        return {.type = type, .isRestartable = true, .effect = "manEffects/TPEffect"};
    }
};

/// Null if its owner is dead.
GameUnit* createFriend(GameUnit& owner, const Friend& wanted);

/// For a unit that leaves the battle: its companions die, and its owner forgets it.
void partFromFriends(GameUnit& man);

}  // namespace ravel
