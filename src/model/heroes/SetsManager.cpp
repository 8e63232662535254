/*
 * Reads the sets and the offers for each hero from sets.json once, in the constructor, and answers
 * questions about them afterwards. The definitions keep the product ids from the file; lists for
 * the player and lookups by product id pass them through `splitTests_`. What changes during the
 * game is `purchased_`, which belongs to the save and hides offers.
 */
#include "model/heroes/SetsManager.h"

#include <algorithm>

#include "model/SplitSetter.h"
#include "model/cards/CardDefinitions.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {

SetsManager::SetsManager(const std::string& dataFolder, LoadSave& saves,
                         const CardDefinitions& cards, const SplitSetter& splitTests)
    : splitTests_(splitTests) {
    const Record file = Record::load(dataFolder + "/heroes/sets.json");
    for (const auto& [name, record] : file["sets"].members()) {
        Set& set = sets_[name];
        set.item = record.get<std::string>("item");
        set.cards = record.get<std::vector<std::string>>("cards");
        record.expectNoMoreKeys();
        for (const std::string& card : set.cards) cards.item(card);  // throws if it is no item
    }
    // This must follow the loop above, since `readOffers` checks names against `sets_` and copies
    // product ids from there.
    readOffers(file);
    file.expectNoMoreKeys();
    addSection(saves);
}

void SetsManager::readOffers(const Record& file) {
    for (const auto& [hero, names] : file["heroSets"].members()) {
        for (const auto& name : names.as<std::vector<std::string>>()) {
            if (!sets_.contains(name)) names.fail("there is no set " + name);
            // An offer of a set alone takes its product id from the set, and has neither a
            // discount nor a price in gems.
            heroSets_[hero].push_back({.name = name, .item = sets_.at(name).item});
        }
    }
    for (const auto& [hero, offers] : file["heroBuySets"].members()) {
        for (const Record& record : offers.items()) {
            SetOffer offer{.name = record.get<std::string>("name"),
                           .item = record.get<std::string>("item"),
                           .sale = record.get("sale", 0.0),
                           .gems = record.maybe<int>("gems")};
            record.expectNoMoreKeys();
            // An offer with the hero's own name is the hero without a set. `gemsForHero` finds it
            // by that name.
            if (offer.name != hero && !sets_.contains(offer.name))
                record.fail("there is no such set");
            heroBuySets_[hero].push_back(std::move(offer));
        }
    }
}

void SetsManager::addSection(LoadSave& saves) {
    // The callbacks hold `this`, so the object must stay at its address for as long as `saves` may
    // call them. `write` and `read` use the same path.
    const auto write = [this](Json& record) {
        objectAt(objectAt(record, "save"), "sets")["purchased"] = purchased_;
    };
    const auto read = [this](const Json& record) {
        purchased_ = textsAt(member(member(record, "save"), "sets"), "purchased");
    };
    const auto newGame = [this] { purchased_.clear(); };
    saves.addSection({.write = write, .read = read, .newGame = newGame});
}

const std::vector<std::string>& SetsManager::cardsOf(const std::string& set) const {
    // Static, because the caller gets a reference that must outlive this call.
    static const std::vector<std::string> NONE;
    const auto found = sets_.find(set);
    return found == sets_.end() ? NONE : found->second.cards;
}

std::vector<SetOffer> SetsManager::offersForPlayer(std::vector<SetOffer> offers) const {
    // Offers are compared by name, not by product id. A bought name therefore disappears for every
    // hero who has it, both in `getSetOffers` and in `getHeroOffers`.
    std::erase_if(offers, [this](const SetOffer& offer) {
        return std::ranges::count(purchased_, offer.name) > 0;
    });
    // `offers` is a copy, so the definitions keep the ids from the file.
    for (SetOffer& offer : offers) offer.item = splitTests_.productId(offer.item);
    return offers;
}

std::vector<SetOffer> SetsManager::getSetOffers(const std::string& hero) const {
    const auto found = heroSets_.find(hero);
    return found == heroSets_.end() ? std::vector<SetOffer>{} : offersForPlayer(found->second);
}

std::vector<SetOffer> SetsManager::getHeroOffers(const std::string& hero) const {
    const auto found = heroBuySets_.find(hero);
    return found == heroBuySets_.end() ? std::vector<SetOffer>{} : offersForPlayer(found->second);
}

int SetsManager::gemsForHero(const std::string& hero) const {
    const auto found = heroBuySets_.find(hero);
    if (found == heroBuySets_.end()) return 0;
    const auto heroAlone = std::ranges::find(found->second, hero, &SetOffer::name);
    return heroAlone == found->second.end() ? 0 : heroAlone->gems.value_or(0);
}

std::optional<std::string> SetsManager::getSetByItemName(const std::string& productId) const {
    // Compares with the id that `offersForPlayer` gives out, not with the one in the file. If sets
    // share an id, the first by name wins.
    for (const auto& [name, set] : sets_)
        if (splitTests_.productId(set.item) == productId) return name;
    return std::nullopt;
}

std::optional<std::pair<std::string, std::string>> SetsManager::getHeroAndSetByItemName(
    const std::string& productId) const {
    for (const auto& [hero, offers] : heroBuySets_) {
        for (const SetOffer& offer : offers)
            if (splitTests_.productId(offer.item) == productId) return std::pair(hero, offer.name);
    }
    return std::nullopt;
}

void SetsManager::addPurchasedSet(const std::string& name) {
    if (std::ranges::count(purchased_, name) == 0) purchased_.push_back(name);
}

}  // namespace ravel
