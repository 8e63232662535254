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
        record.done();
        for (const std::string& card : set.cards) cards.item(card);  // throws if there is none
    }
    readOffers(file);
    file.done();
    addSection(saves);
}

void SetsManager::readOffers(const Record& file) {
    for (const auto& [hero, names] : file["heroSets"].members()) {
        heroSets_[hero] = names.as<std::vector<std::string>>();
        for (const std::string& name : heroSets_[hero]) {
            if (!sets_.contains(name)) names.fail("there is no set " + name);
        }
    }
    for (const auto& [hero, offers] : file["heroBuySets"].members()) {
        for (const Record& record : offers.items()) {
            HeroOffer offer{.name = record.get<std::string>("name"),
                            .item = record.get<std::string>("item"),
                            .sale = record.get("sale", 0.0),
                            .gems = record.maybe<int>("gems")};
            record.done();
            if (offer.name != hero && !sets_.contains(offer.name))
                record.fail("there is no such set");
            heroBuySets_[hero].push_back(std::move(offer));
        }
    }
}

void SetsManager::addSection(LoadSave& saves) {
    const auto write = [this](Json& record) {
        objectAt(objectAt(record, "save"), "sets")["purchased"] = purchased_;
    };
    const auto read = [this](const Json& record) {
        purchased_ = textsAt(member(member(record, "save"), "sets"), "purchased");
    };
    saves.addSection({write, read, [this] { purchased_.clear(); }});
}

const std::vector<std::string>& SetsManager::cardsOf(const std::string& set) const {
    static const std::vector<std::string> NONE;
    const auto found = sets_.find(set);
    return found == sets_.end() ? NONE : found->second.cards;
}

std::string SetsManager::productOf(const std::string& set) const {
    return splitTests_.productId(sets_.at(set).item);
}

bool SetsManager::isPurchased(const std::string& name) const {
    return std::ranges::find(purchased_, name) != purchased_.end();
}

std::vector<std::string> SetsManager::getSets(const std::string& hero) const {
    const auto found = heroSets_.find(hero);
    if (found == heroSets_.end()) return {};
    std::vector<std::string> names = found->second;
    std::erase_if(names, [this](const std::string& name) { return isPurchased(name); });
    return names;
}

std::vector<HeroOffer> SetsManager::getHeroOffers(const std::string& hero) const {
    const auto found = heroBuySets_.find(hero);
    if (found == heroBuySets_.end()) return {};
    std::vector<HeroOffer> offers = found->second;
    std::erase_if(offers, [this](const HeroOffer& offer) { return isPurchased(offer.name); });
    for (HeroOffer& offer : offers) offer.item = splitTests_.productId(offer.item);
    return offers;
}

void SetsManager::addPurchasedSet(const std::string& name) {
    if (!isPurchased(name)) purchased_.push_back(name);
}

std::optional<std::string> SetsManager::getSetByItemName(const std::string& product) const {
    for (const auto& [name, set] : sets_) {
        if (splitTests_.productId(set.item) == product) return name;
    }
    return std::nullopt;
}

std::optional<SetsManager::HeroAndSet> SetsManager::getHeroAndSetByItemName(
    const std::string& product) const {
    for (const auto& [hero, offers] : heroBuySets_) {
        for (const HeroOffer& offer : offers) {
            if (splitTests_.productId(offer.item) == product) return HeroAndSet{hero, offer.name};
        }
    }
    return std::nullopt;
}

}  // namespace ravel
