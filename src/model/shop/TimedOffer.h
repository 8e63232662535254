// The timed offers on the map: heroes with their equipment, and towers with training cards.
// data/shop/README.md explains their tables.
#pragma once

#include "model/shop/Offer.h"

namespace ravel {

enum class OfferLine { Heroes, Towers };

/// The types of timed offers. The tables use the same names.
enum class OfferType {
    HSG,  ///< a hero whom the player doesn't own
    HSD,  ///< such a hero at a lower price, after one was declined
    SG,   ///< equipment for a hero whom the player owns
    TU,   ///< a tower with training cards
    TUD,  ///< a tower at a lower price, mostly for players who have stopped paying
};
std::string nameOf(OfferType type);
/// Returns the type with this name. If there is none, throws a DataError that names `record`.
OfferType offerTypeByName(std::string_view name, const Record& record);

struct TimedOffer : Offer {
    OfferLine line = OfferLine::Heroes;
    OfferType offerType = OfferType::HSG;
    std::string owner{};  ///< the hero or tower for which the offer is made
    int tier = 1;         ///< its number among the owner's offers of this type, from small to big

    bool isCheap() const { return offerType == OfferType::HSD || offerType == OfferType::TUD; }
};

std::vector<TimedOffer> readTimedOffers(const std::string& dataFolder, const CardTypes& cards,
                                        const HeroDataManager& heroes);
/// Returns the offer that sells this product, or null if there is none.
const TimedOffer* findOffer(const std::vector<TimedOffer>& offers, std::string_view product);

}  // namespace ravel
