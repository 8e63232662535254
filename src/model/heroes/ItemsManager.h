// The pictures that equipment puts on a figure, read once from data/heroes/parts.json. It doesn't
// know who wears what: an outfit is worked out from cards whenever a figure is made.
#pragma once

#include <map>

#include "animation/Outfit.h"

namespace ravel {

class CardDefinitions;

class ItemsManager {
public:
    /// Throws if a card names a part that is not there.
    ItemsManager(const std::string& dataFolder, const CardDefinitions& cards);

    /// The pictures of one item part: at least one. Throws if there is no such part.
    const Outfit& getItemParts(const std::string& part) const;
    /// Puts it on, except where something is worn already. An unknown part is passed over, since
    /// other players' heroes may wear what this version doesn't have.
    void dress(Outfit& outfit, const std::string& part) const;

private:
    std::map<std::string, Outfit> items_;
};

}  // namespace ravel
