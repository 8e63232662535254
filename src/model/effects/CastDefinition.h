// How a status effect looks and sounds, and its numbers. The skill that causes the effect may set
// other numbers. data/effects/README.md explains the keys.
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

    /// If true, the affected unit ignores all orders except `tpBack` (UnitOrders.h).
    bool isStun = false;
    /// How the effect looks while it lasts, when it begins and when it ends. The key `flash` in the
    /// data sets both `start` and `end`.
    std::optional<CastLook> loop, start, end;
    std::string sound;

    int time = 0, every = 0, delay = 0;  ///< ticks
    double damage = 0, armor = 0, magicArmor = 0, speed = 0;
    double proc = 0;  ///< share added to the speed
    DamageType damageType = DamageType::PHYS;
    float distance = 0;
    /// For an effect that raises the dead: `delay` ticks after the affected unit's death, `count`
    /// units of `type` rise from it. For `Hex`: the type that the affected unit gets.
    int type = 0;
    double count = 0;
    /// For an effect that makes the affected unit change sides: it fights for a random team from
    /// `team` to `lastTeam`. If there are several teams to choose from, affected units can
    /// also fight each other.
    int team = 0, lastTeam = 0;
    /// The name of the list of AI states that the affected unit uses meanwhile; see
    /// `Roster::statesOf`.
    std::string statesArray;
};

}  // namespace ravel
