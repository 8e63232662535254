// How a status effect looks and sounds, and the numbers that it uses unless the skill that causes
// it sets others. data/effects/README.md explains the keys.
#pragma once

#include <optional>
#include <string>

#include "services/constants/DamageType.h"

namespace ravel {

class Record;

struct CastLook {
    enum class At { Feet, Heart, Head };

    std::string effect;  ///< empty: nothing is shown unless the skill names an effect
    At at = At::Feet;
    float height = 0;
    float scale = 1;
    bool isBehind = false;
};

/// Each status effect uses only a few of these numbers; the others are 0.
struct CastDefinition {
    static CastDefinition read(const Record& record);

    /// The affected unit ignores all orders.
    bool isStun = false;
    /// The key `flash` in the data sets both `start` and `end`.
    std::optional<CastLook> loop, start, end;
    std::string sound;

    int time = 0, every = 0, delay = 0;  ///< ticks
    double damage = 0, armor = 0, magicArmor = 0, speed = 0;
    double proc = 0;  ///< share added to the speed
    DamageType damageType = DamageType::PHYS;
    float distance = 0;
    /// `delay` ticks after the affected unit's death, `count` units of `type` rise from it.
    int type = 0;
    double count = 0;
    /// The unit fights for a random team from `team` to `lastTeam` meanwhile. If these differ,
    /// every affected unit has a team of its own, and fights everybody.
    int team = 0, lastTeam = 0;
    /// The name of its list of AI states; see `Roster::statesOf`.
    std::string statesArray;
};

}  // namespace ravel
