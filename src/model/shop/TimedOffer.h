// What the two lines of timed offers on the map sell: heroes with their equipment, and towers with
// training cards. data/shop/README.md explains the tables.
#pragma once

#include "model/shop/Offer.h"

namespace ravel {

enum class OfferLine { Heroes, Towers };

/// Named as in the tables.
enum class OfferType {
    HSG,  ///< a hero whom the player lacks
    HSD,  ///< such a hero for less, after he was declined
    SG,   ///< equipment for a hero of the player's
    TU,   ///< a tower and its training
    TUD,  ///< a tower for less, after it was declined
};
std::string nameOf(OfferType type);
/// `record` names it, and is at fault if there is none of that name.
OfferType offerTypeByName(std::string_view name, const Record& record);

struct TimedOffer : Offer {
    OfferLine line = OfferLine::Heroes;
    OfferType offerType = OfferType::HSG;
    std::string owner{};  ///< the hero or the tower that it is for
    int tier = 1;         ///< its place among those of that kind for him, from small to big

    bool isCheap() const { return offerType == OfferType::HSD || offerType == OfferType::TUD; }
};

std::vector<TimedOffer> readTimedOffers(const std::string& dataFolder, const CardTypes& cards,
                                        const HeroDataManager& heroes);
/// Null if none sells that product.
const TimedOffer* findOffer(const std::vector<TimedOffer>& offers, std::string_view product);

}  // namespace ravel
