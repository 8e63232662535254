/*
 * Shared tools for the rules of both lines: they group the offers of a type by owner, drop what is
 * bought, and put declined owners last. The choices hold pointers into `models.offers`, so that
 * list must not change while they are in use.
 */
#include "model/shop/OfferRules.h"

#include "services/state/GameData.h"

namespace ravel {

std::vector<OfferRules::Choice> OfferRules::choices(OfferType type) const {
    std::vector<Choice> choices;
    for (const TimedOffer& offer : models.offers) {
        if (offer.offerType != type) continue;
        // Only the latest choice is compared, so the offers of one owner must follow each other in
        // the data.
        if (choices.empty() || choices.back().owner != offer.owner)
            choices.push_back({offer.owner, {}});
        choices.back().offers.push_back(&offer);
    }
    return choices;
}

void OfferRules::removeBought(std::vector<Choice>& choices) const {
    const auto isBought = [this](const TimedOffer* offer) {
        return models.data.isBuyed(offer->item);
    };
    for (Choice& choice : choices) std::erase_if(choice.offers, isBought);
    std::erase_if(choices, [](const Choice& choice) { return choice.offers.empty(); });
}

void OfferRules::sortBySkiped(std::vector<Choice>& choices, OfferType type) const {
    for (const std::string& product : models.skiped) {
        const TimedOffer* offer = findOffer(models.offers, product);
        if (!offer || offer->offerType != type) continue;
        // With the owners A, B, C, declining A and then B gives B, C, A and then C, A, B.
        std::ranges::stable_partition(
            choices, [&](const Choice& choice) { return choice.owner != offer->owner; });
    }
}

const TimedOffer* OfferRules::offerOfSize(const Choice& choice, int size) {
    // The choice must not be empty, since `clamp` needs a `last` of at least 1. With three offers,
    // size 5 gives the third and size 0 the first.
    const int last = static_cast<int>(choice.offers.size());
    return choice.offers.at(std::clamp(size, 1, last) - 1);
}

bool OfferRules::isPayerLost() const {
    const PayType payer = models.data.getPayType();
    return payer == PayType::DOLPHIN_LOST || payer == PayType::WHALE_LOST;
}

}  // namespace ravel
