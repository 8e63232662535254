/*
 * Reads the tables of hero and tower offers into one flat list and finds offers in it by product.
 * A table is nested: type, then owner, then a list of offers whose order sets the tier. Bad data
 * stops the reading with an error that points to the record.
 */
#include "model/shop/TimedOffer.h"

#include "engine/EnumNames.h"
#include "engine/Record.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"

namespace ravel {
namespace {

// In the order of OfferType, because the names are found by the enumerator's number and back: TU
// is 3, so it needs the fourth name.
constexpr std::array<std::string_view, 5> TYPE_NAMES{"HSG", "HSD", "SG", "TU", "TUD"};

void addOffer(std::vector<TimedOffer>& offers, TimedOffer offer, const Record& record,
              const CardTypes& cards) {
    // Replaces the whole list of heroes, so such an offer has exactly this one.
    if (const auto hero = record.maybe<std::string>("hero")) offer.heros = {*hero};
    // Only towers may have grades. In a hero offer this key stays unread, and expectNoMoreKeys
    // rejects it.
    if (offer.line == OfferLine::Towers) {
        for (const auto& [deck, count] : record["grades"].members()) {
            if (!cards.hasDeck(deck)) count.fail("there is no such deck");
            offer.grades.push_back({deck, count.as<int>()});
        }
    }
    // `offers` holds both tables, so a product can't be repeated between them either. findOffer
    // relies on this, as it returns the first match.
    if (findOffer(offers, offer.item)) record.fail("is offered twice");
    record.expectNoMoreKeys();
    offers.push_back(std::move(offer));
}

void readTable(std::vector<TimedOffer>& offers, const Record& file, OfferLine line,
               const CardTypes& cards, const HeroDataManager& heroes) {
    for (const auto& [name, owners] : file.members()) {
        const OfferType type = offerTypeByName(name, owners);
        for (const auto& [owner, list] : owners.members()) {
            if (line == OfferLine::Heroes && !heroes.definitions.has(owner))
                list.fail("there is no such hero");
            int tier = 0;
            // The tier is the position in the list, from 1: the third record gets tier 3.
            // Reordering a list therefore changes which offers the rules choose by tier.
            for (const Record& record : list.items()) {
                ++tier;
                TimedOffer offer{readOffer(record, cards), line, type, owner, tier};
                addOffer(offers, std::move(offer), record, cards);
            }
            if (tier == 0) list.fail("offers nothing");
        }
    }
}

}  // namespace

std::string nameOf(OfferType type) {
    return std::string(TYPE_NAMES.at(static_cast<std::size_t>(type)));
}

OfferType offerTypeByName(std::string_view name, const Record& record) {
    const std::optional<OfferType> type = enumByName<OfferType>(TYPE_NAMES, name);
    if (!type) record.fail("there is no such kind of offer");
    return *type;
}

std::vector<TimedOffer> readTimedOffers(const std::string& dataFolder, const CardTypes& cards,
                                        const HeroDataManager& heroes) {
    std::vector<TimedOffer> offers;
    readTable(offers, Record::load(dataFolder + "/shop/heroOffers.json"), OfferLine::Heroes, cards,
              heroes);
    readTable(offers, Record::load(dataFolder + "/shop/towerOffers.json"), OfferLine::Towers, cards,
              heroes);
    return offers;
}

// The result points into `offers`, so it is valid only until that vector changes or is destroyed.
const TimedOffer* findOffer(const std::vector<TimedOffer>& offers, std::string_view product) {
    const auto found = std::ranges::find(offers, product, &TimedOffer::item);
    return found == offers.end() ? nullptr : &*found;
}

}  // namespace ravel
