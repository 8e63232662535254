// The windows of offers for a limited time.
#include "backstage/tour/WordedWindows.h"
#include "model/shop/HeroOffersManager.h"
#include "screens/shop/MapOffers.h"
#include "screens/shop/OfferWindow.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

Ref<Node> offer(Showing& s) {
    const TimedOffer& offer = *s.game.timedOffers.getSaleData(s.caseName);
    return s.add<OfferWindow>(s.game, showOf(s.game, offer, s.game.data.getTime() + HOUR));
}

Ref<Node> lastChance(Showing& s) {
    const TimedOffer& offer = *s.game.timedOffers.getSaleData("com.tavrune.hsd_hero4_3");
    return s.add<OfferWindow>(s.game, showOf(s.game, offer, 0));
}

/// The products whose offers are checked. Each offer of equipment (SG) or a tower (TU) has its own
/// title. All offers of new heroes have the same title, so one of them is enough.
WordedWindow::Cases products(Game& game) {
    const std::string offerOfHero = "com.tavrune.hsg_hero2_3";
    WordedWindow::Cases products{offerOfHero};
    for (const TimedOffer& offer : game.timedOffers.offers()) {
        const bool hasOwnTitle =
            offer.offerType == OfferType::SG || offer.offerType == OfferType::TU;
        if (hasOwnTitle) products.push_back(offer.item);
    }
    return products;
}

/// An offer without gems. A character comments on such offers, but at present the game has none.
Ref<Node> remark(Showing& s) {
    const TimedOffer& offer = *s.game.timedOffers.getSaleData("com.tavrune.hsd_hero4_3");
    OfferShow show = showOf(s.game, offer, s.game.data.getTime() + HOUR);
    show.offer.cards.pop_back();  // the gems
    return s.add<OfferWindow>(s.game, show);
}

const WordedWindows OFFERS{
    WordedWindows::Over::Map,
    {{"offers", offer, products}, {"last-chance", lastChance}, {"offer-remark", remark}}};

}  // namespace
}  // namespace ravel
