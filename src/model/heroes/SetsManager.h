// Equipment that is sold in sets, alone or together with a new hero, and what of it the player has
// bought. The game owns it, and it is part of the save.
// data/heroes/README.md explains the sets.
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

/// A set, or a hero who joins, perhaps with one.
struct SetOffer {
    std::string name;           ///< of the set; the hero's own if he comes alone
    std::string item;           ///< the product
    double sale = 0;            ///< the share that is saved
    std::optional<int> gems{};  ///< sold for these instead
};

class SetsManager {
public:
    SetsManager(const std::string& dataFolder, LoadSave& saves, const CardDefinitions& cards,
                const SplitSetter& splitTests);

    /// The equipment in it, each of level 1; none for a hero alone.
    const std::vector<std::string>& cardsOf(const std::string& set) const;

    /// What has not been bought yet, in the order in which it is shown: equipment for a hero, or
    /// the hero himself.
    std::vector<SetOffer> getSetOffers(const std::string& hero) const;
    std::vector<SetOffer> getHeroOffers(const std::string& hero) const;
    /// What he costs alone; 0 if he isn't for sale.
    int gemsForHero(const std::string& hero) const;
    /// What is sold under that id: a set alone, or a hero with the name of his offer. None, if it
    /// is something else.
    std::optional<std::string> getSetByItemName(const std::string& productId) const;
    std::optional<std::pair<std::string, std::string>> getHeroAndSetByItemName(
        const std::string& productId) const;
    /// Of a set or an offer. A second time changes nothing.
    void addPurchasedSet(const std::string& name);

private:
    struct Set {
        std::string item;
        std::vector<std::string> cards;
    };

    void readOffers(const Record& file);
    void addSection(LoadSave& saves);
    /// Of these, those that were not bought, under the ids of this player's products.
    std::vector<SetOffer> onlyUnpurchased(std::vector<SetOffer> offers) const;

    const SplitSetter& splitTests_;
    std::map<std::string, Set> sets_;
    std::map<std::string, std::vector<SetOffer>> heroSets_;
    std::map<std::string, std::vector<SetOffer>> heroBuySets_;
    std::vector<std::string> purchased_;
};

}  // namespace ravel
