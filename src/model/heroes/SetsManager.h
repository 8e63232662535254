// Equipment that is sold in sets, alone or together with a new hero, and the sets that the player
// has bought. The game owns this object, and it is part of the save. data/heroes/README.md explains
// the sets.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Record.h"

namespace ravel {

class CardDefinitions;
class LoadSave;
class SplitSetter;

/// Something that is for sale: a set of equipment, a hero, or a hero with a set.
struct SetOffer {
    std::string name;           ///< of the set; the hero's own name if there is no set
    std::string item;           ///< the id of the product
    double sale = 0;            ///< the discount, as a share of the price
    std::optional<int> gems{};  ///< the price in gems, if it isn't sold for money
};

class SetsManager {
public:
    SetsManager(const std::string& dataFolder, LoadSave& saves, const CardDefinitions& cards,
                const SplitSetter& splitTests);

    /// Returns the names of the cards in a set, all of level 1. Empty for a hero without a set.
    const std::vector<std::string>& cardsOf(const std::string& set) const;

    /// Returns the sets for the hero that the player hasn't bought yet, in the order in which they
    /// are shown.
    std::vector<SetOffer> getSetOffers(const std::string& hero) const;
    /// Returns the offers that include the hero and that the player hasn't bought yet, in the order
    /// in which they are shown.
    std::vector<SetOffer> getHeroOffers(const std::string& hero) const;
    /// Returns the price in gems of the hero without a set. Returns 0 if he isn't sold for gems.
    int gemsForHero(const std::string& hero) const;
    /// Returns the set that is sold alone under this product id, or nothing for other products.
    std::optional<std::string> getSetByItemName(const std::string& productId) const;
    /// Returns the name of the hero who is sold under this product id, and the name of his offer.
    /// Returns nothing for other products.
    std::optional<std::pair<std::string, std::string>> getHeroAndSetByItemName(
        const std::string& productId) const;
    /// Records that a set or an offer was bought. Calling this again changes nothing.
    void addPurchasedSet(const std::string& name);

private:
    struct Set {
        std::string item;
        std::vector<std::string> cards;
    };

    void readOffers(const Record& file);
    void addSection(LoadSave& saves);
    /// Removes offers that the player has bought. In all others, replaces the product ids by those
    /// for this player (see SplitSetter).
    std::vector<SetOffer> offersForPlayer(std::vector<SetOffer> offers) const;

    const SplitSetter& splitTests_;
    std::map<std::string, Set> sets_;
    std::map<std::string, std::vector<SetOffer>> heroSets_;
    std::map<std::string, std::vector<SetOffer>> heroBuySets_;
    std::vector<std::string> purchased_;
};

}  // namespace ravel
