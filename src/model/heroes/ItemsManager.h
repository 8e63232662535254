// The pictures that equipment adds to a figure, read once from data/heroes/parts.json. Outfits
// aren't stored: they are put together from cards whenever a figure is created.
#pragma once

#include <map>

#include "animation/Outfit.h"

namespace ravel {

class CardDefinitions;

class ItemsManager {
public:
    /// Throws if a card names an unknown part.
    ItemsManager(const std::string& dataFolder, const CardDefinitions& cards);

    /// Returns the pictures of an item part: at least one. Throws if there is no such part.
    const Outfit& getItemParts(const std::string& part) const;
    /// Adds the pictures of an item part to the outfit, except where it has one already. Ignores
    /// unknown parts, since other players' heroes may wear what this version doesn't have.
    void dress(Outfit& outfit, const std::string& part) const;

private:
    std::map<std::string, Outfit> items_;
};

}  // namespace ravel
