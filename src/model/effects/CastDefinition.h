// How a status effect looks and sounds, and the numbers that it uses where its giver says nothing.
// Plain values; data/effects/README.md explains the keys.
#pragma once

#include <optional>
#include <string>

#include "services/constants/DamageType.h"

namespace ravel {

class Record;

struct CastLook {
    enum class At { Feet, Heart, Head };

    std::string effect;  ///< empty: only if the giver names one
    At at = At::Feet;
    float height = 0;
    float scale = 1;
    bool isBehind = false;
};

/// Each effect uses its own few numbers; the others are 0.
struct CastDefinition {
    static CastDefinition read(const Record& record);

    /// Its bearer refuses all orders.
    bool isStun = false;
    /// A `flash` of the data is both `start` and `end`.
    std::optional<CastLook> loop, start, end;
    std::string sound;

    int time = 0, every = 0, delay = 0;  ///< ticks
    double damage = 0, armor = 0, magicArmor = 0, speed = 0;
    double proc = 0;  ///< share added to the speed
    DamageType damageType = DamageType::PHYS;
    float distance = 0;
    /// `delay` ticks after its death, `count` units of `type` rise from the bearer.
    int type = 0;
    double count = 0;
    /// The team for which the bearer fights meanwhile, drawn from `team` to `lastTeam`. Where that
    /// is a whole range, each bearer is alone and fights everybody.
    int team = 0, lastTeam = 0;
    /// Its name for `Roster::statesOf`.
    std::string statesArray;
};

}  // namespace ravel
