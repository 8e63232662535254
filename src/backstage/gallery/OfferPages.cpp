// All kinds of offers for a limited time. Players see those of the first row on the map. The others
// need a server, or a screen that shows them.
#include "backstage/gallery/Gallery.h"
#include "engine/Record.h"
#include "model/shop/CloudSales.h"
#include "model/shop/HeroOffersManager.h"
#include "screens/shop/MapOffers.h"
#include "screens/shop/OfferWindow.h"
#include "services/events/MapEvents.h"
#include "services/state/GameData.h"

namespace ravel::gallery {
namespace {

// `product` is kept as a bare pointer until the tap, so it must outlive the button, as a string
// literal does. `timedOffers` must know the product, since the result is dereferenced at once.
void offerButton(GalleryPage& page, const std::string& text, const char* product, Seconds time) {
    page.button(text, [&game = page.game, product, time] {
        const TimedOffer& offer = *game.timedOffers.getSaleData(product);
        // A `time` of 0 is passed on as an end of 0 rather than as the present moment. Any other
        // value counts from the tap.
        const Seconds end = time == 0 ? 0 : game.data.getTime() + time;
        game.stage.add<OfferWindow>(game, showOf(game, offer, end));
    });
}

}  // namespace

void offers(GalleryPage& page) {
    Game& game = page.game;
    // With four columns, the four calls of `offerButton` fill the first row exactly, and the sales
    // start the second.
    page.setGrid(4, 3);
    offerButton(page, "Hero", "com.tavrune.hsg_hero2_2", HOUR);
    offerButton(page, "Last chance", "com.tavrune.hsd_hero4_3", 0);
    offerButton(page, "Equipment", "com.tavrune.sg_hero3_2", HOUR);
    offerButton(page, "Tower", "com.tavrune.tu3_knight", HOUR);

    page.button("Sale from a server", [&game] {
        const auto end = static_cast<double>(game.data.getTime() + HOUR);
        // The fixed part of the sale is parsed from text, and the end is added afterwards because
        // it is known only at the tap.
        game.cloudSales.addThisSales(
            Record::parse(R"({"name": "gallery", "item": "com.tavrune.boosterpack5",
                "text": "A Sale From Afar", "heros": ["Hero3", "Hero5", "Hero6"], "sale": 0.3,
                "cards": ["Ninja", "Ninja", "Ufo", "G1000"]})")
                .with("time", end));
        // Opens a window for each sale that `checkSale` returns, not just for the one added above.
        for (const CloudSale& sale : game.cloudSales.checkSale())
            game.stage.add<OfferWindow>(game, showOf(game, sale));
    });
    page.button("Sale after an event", [&game, &page] {
        // Comes before the event, so that the sales are already waiting for it when it is
        // dispatched.
        offerEventSales(game, page.scope);
        game.observer.dispatchEvent(MAP_LEVEL_ADDED, "level4");
    });
}

}  // namespace ravel::gallery
