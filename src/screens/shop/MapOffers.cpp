#include "screens/shop/MapOffers.h"

#include <filesystem>

#include "engine/Network.h"
#include "model/map/LevelsManager.h"
#include "model/shop/CloudSales.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "screens/shop/OfferWindow.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/saves/LoadSave.h"
#include "ui/Attention.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

struct MapOffer {
    std::string name;
    std::string hero;
    OfferShow show;
    std::function<bool()> isOnSale;
    std::function<void()> opened{};
};
using SharedOffer = std::shared_ptr<const MapOffer>;

void addSign(Game& game, const SharedOffer& offer);

/// By value: the sign that calls this goes, and its callback with it.
void openWindow(Game& game, SharedOffer offer) {
    game.observer.dispatchEvent(REMOVE_MAP_OFFER, offer->name);
    OfferShow show = offer->show;
    show.onClosing = [&game, offer] {
        if (offer->show.onClosing) offer->show.onClosing();
        addSign(game, offer);
    };
    game.stage.add<OfferWindow>(game, std::move(show));
    if (offer->opened) offer->opened();
}

void addSign(Game& game, const SharedOffer& offer) {
    if (!offer->isOnSale()) return;
    game.observer.dispatchEvent(ADD_MAP_OFFER, {.name = offer->name,
                                                .back = [&game, offer] { openWindow(game, offer); },
                                                .time = offer->show.end,
                                                .hero = offer->hero,
                                                .cards = offer->show.offer.cards});
}

/// While the sign stands there, a late payment for it may come, or its hero join in another way.
void showSign(Game& game, Scope& scope, const SharedOffer& offer) {
    addSign(game, offer);
    const auto lookAgain = [&game, offer] {
        if (!offer->isOnSale()) game.observer.dispatchEvent(REMOVE_MAP_OFFER, offer->name);
    };
    game.observer.addEventListener(scope, BUY_HERO,
                                   [lookAgain](const std::string&) { lookAgain(); });
    game.shared<PayDoors>().settled.connect(scope, lookAgain);
}

// ---- the timed offers

std::string titleOf(Game& game, const TimedOffer& offer) {
    if (offer.isCheap()) return game.texts.getText("superSale");
    if (offer.offerType == OfferType::HSG) return game.texts.getText("saleName");
    return game.texts.getText(shortId(offer.item));
}

SharedOffer makeOffer(Game& game, const TimedOffer& offer, Seconds end) {
    return std::make_shared<MapOffer>(
        offer.item, offer.heros.empty() ? "" : offer.heros.front(), showOf(game, offer, end),
        [&game, &offer] { return game.timedOffers.isOnSale(offer); },
        [&game, &offer, end] {
            if (end > 0) game.timedOffers.block(offer);
        });
}

/// One that has run out has no sign, and its line goes on only after that.
Task openLastChance(Game& game, SharedOffer offer) {
    co_await playerFree(game);
    if (isWanted(offer->show.offer, game.data, game.heroes)) openWindow(game, offer);
}

/// Whoever is busy by then finds its sign, and there is another visit.
Task openFresh(Game& game, SharedOffer offer) {
    co_await game.observer.heard(MAP_ANIMATIONS_ENDED);
    co_await frames(2);  // lessons begin now, too
    if (offer->isOnSale() && isPlayerFree(game)) openWindow(game, offer);
}

void showTimedOffers(Game& game) {
    SharedOffer last, fresh;
    for (const auto& [offer, end, isNew] : game.timedOffers.check()) {
        if (isOnOrder(game, orderOf(*offer))) continue;
        const SharedOffer shown = makeOffer(game, *offer, end);
        if (end == 0) {
            last = shown;
            continue;
        }
        showSign(game, game.screenScope, shown);
        if (!fresh && (isNew || !game.timedOffers.isBlocked(*offer))) fresh = shown;
    }
    if (last) {
        game.screenScope.start(openLastChance(game, last));
    } else if (fresh) {
        game.screenScope.start(openFresh(game, fresh));
    }
}

// ---- the server's sales

void showCloudSales(Game& game) {
    for (const CloudSale& sale : game.cloudSales.checkSale()) {
        downloadImage(game, sale);
        showSign(game, game.screenScope,
                 std::make_shared<MapOffer>(
                     sale.name, sale.hero, showOf(game, sale),
                     [&game, sale] { return game.cloudSales.isOnSale(sale); },
                     [&game, sale] { downloadImage(game, sale); }));
    }
}

// ---- those that an event begins

SharedOffer makeOffer(Game& game, const EventSale& sale, Seconds end) {
    OfferShow show{.offer = sale,
                   .order = orderOf(sale),
                   .title = game.texts.getText("saleName"),
                   .end = end,
                   .saleName = sale.name};
    return std::make_shared<MapOffer>(sale.name, sale.hero, std::move(show),
                                      [&game, &sale] { return game.eventSales.isOnSale(sale); });
}

void beginSale(Game& game, Scope& scope, const EventSale& sale) {
    const Seconds end = game.eventSales.start(sale, [&game](const EventSale& other) {
        game.observer.dispatchEvent(REMOVE_MAP_OFFER, other.name);
    });
    game.saves.save();
    const SharedOffer offer = makeOffer(game, sale, end);
    showSign(game, scope, offer);
    if (isPlayerFree(game)) openWindow(game, offer);
}

}  // namespace

void showOffersOnMap(Game& game) {
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] {
        showTimedOffers(game);
        if (game.levels.holds("cloudSales")) showCloudSales(game);
    });
}

OfferShow showOf(Game& game, const TimedOffer& offer, Seconds end) {
    OfferShow show{.offer = offer,
                   .order = orderOf(offer),
                   .title = titleOf(game, offer),
                   .end = end,
                   .tower = offer.line == OfferLine::Towers ? offer.owner : "",
                   .remark = offer.isCheap() ? game.texts.getText("omg_sale") : "",
                   .saleName = offer.item};
    if (end == 0) show.onClosing = [&game, &offer] { game.timedOffers.finish(offer.item, false); };
    return show;
}

OfferShow showOf(Game& game, const CloudSale& sale) {
    return {.offer = sale,
            .order = orderOf(sale),
            .title = sale.text,
            .end = sale.time,
            .picture = imagePath(game, sale)};
}

void offerEventSales(Game& game, Scope& scope) {
    for (const auto& [sale, end] : game.eventSales.check()) {
        const SharedOffer offer = makeOffer(game, *sale, end);
        if (end == 0) {
            scope.start(openLastChance(game, offer));
        } else {
            showSign(game, scope, offer);
        }
    }
    for (const EventSale& sale : game.eventSales.all()) {
        game.observer.addFactListener(
            scope, sale.trigger.event, [&game, &scope, &sale](const Facts* facts) {
                if (sale.trigger.matches(facts) && game.eventSales.isDue(sale))
                    beginSale(game, scope, sale);
            });
    }
}

// ---- pictures

/// The server's words never become a path: the file is called by a number made of them.
std::string imagePath(const Game& game, const CloudSale& sale) {
    std::uint64_t number = 0xcbf29ce484222325;
    for (const char letter : sale.name + "\n" + sale.image)
        number = (number ^ static_cast<unsigned char>(letter)) * 0x100000001b3;
    return game.folders.documents + "/sales/" + std::to_string(number);
}

void downloadImage(Game& game, const CloudSale& sale, std::function<void(bool isThere)> done) {
    const std::string path = imagePath(game, sale);
    if (!done) done = [](bool) {};
    if (sale.image.empty() || game.folders.documents.empty()) return done(sale.image.empty());
    if (game.pictures.tryFile(path)) return done(true);
    game.network.get(game.scope, {.url = sale.image, .file = path},
                     [&game, path, done](const Network::Response& response) {
                         const bool isThere = response.isOk() && game.pictures.tryFile(path);
                         if (!isThere) {
                             // Whatever has come is no picture, and the next look asks again.
                             std::error_code ignored;
                             std::filesystem::remove(path, ignored);
                             game.log.info("Network error - download failed: " + response.error);
                         }
                         done(isThere);
                     });
}

}  // namespace ravel
