// A hero as a battle or a preview needs him: a value that no longer depends on the collection, so
// whatever is lent to him or tried on him never reaches the save.
#pragma once

#include <map>

#include "animation/Outfit.h"
#include "model/cards/Card.h"
#include "model/cards/Gains.h"

namespace ravel {

struct HeroSetup {
    std::string name;
    int type = 0;  ///< of his unit
    int level = 1;
    /// For the hero himself, not for copies of him. Equipment is not in these.
    Stats levelStats{};
    /// Entries for `addSpells`, each with `name` and `level`. Copies have them, too.
    std::vector<Record> skills{};

    /// His equipment by place; the two fields below follow from it.
    std::map<std::string, Card> items{};
    /// For every unit of his type, but copies get no pets.
    Gains itemGains{};
    Outfit outfit{};
};

}  // namespace ravel
