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

/// All offers with a title of their own, and one of the others.
WordedWindow::Cases products(Game& game) {
    WordedWindow::Cases products{"com.tavrune.hsg_hero2_3"};
    for (const TimedOffer& offer : game.timedOffers.offers()) {
        if (offer.offerType == OfferType::SG || offer.offerType == OfferType::TU)
            products.push_back(offer.item);
    }
    return products;
}

/// An offer without gems, which somebody comments on. None of the present offers is like that.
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
