// A hero as a battle or a preview needs him. This is a copy of what the player owns, so items that
// are lent to the hero or tried on never reach the save.
#pragma once

#include <map>

#include "animation/Outfit.h"
#include "model/cards/Card.h"
#include "model/cards/Gains.h"

namespace ravel {

struct HeroSetup {
    std::string name;
    int type = 0;  ///< the type of his unit
    int level = 1;
    /// What the hero's levels add to him, but not to copies of him. Equipment isn't included.
    Stats levelStats{};
    /// Records for `addSpells`, each with `name` and `level`. Copies of the hero have these skills,
    /// too.
    std::vector<Record> skills{};

    /// The equipment by place. `itemGains` and `outfit` are calculated from it.
    std::map<std::string, Card> items{};
    /// For all units of the hero's type, but copies of him get no pets.
    Gains itemGains{};
    Outfit outfit{};
};

}  // namespace ravel
