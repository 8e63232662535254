// The data of a hero for a battle or a preview. This is a copy of what the player owns, so items
// that are lent to the hero or tried on never reach the save.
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
    /// What the hero's levels add to his stats. Equipment isn't included. Copies of the hero, which
    /// one of his skills creates, don't get this.
    Stats levelStats{};
    /// Records for `addSpells`, each with `name` and `level`. Copies of the hero also have these
    /// skills.
    std::vector<Record> skills{};

    /// The equipment by place. `itemGains` and `outfit` are calculated from it.
    std::map<std::string, Card> items{};
    /// What the equipment gives to the hero and to his copies. Copies get no pets.
    Gains itemGains{};
    Outfit outfit{};
};

}  // namespace ravel
