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

/// Takes the offer by value, because removing the sign destroys the callback that holds the offer.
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

/// Adds the offer's sign. Removes it if a late payment or another way to get the hero ends the
/// offer.
void showSign(Game& game, Scope& scope, const SharedOffer& offer) {
    addSign(game, offer);
    const auto removeSignIfOver = [&game, offer] {
        if (!offer->isOnSale()) game.observer.dispatchEvent(REMOVE_MAP_OFFER, offer->name);
    };
    game.observer.addEventListener(scope, BUY_HERO,
                                   [removeSignIfOver](const std::string&) { removeSignIfOver(); });
    game.shared<PayDoors>().settled.connect(scope, removeSignIfOver);
}

// ---- the timed offers

std::string titleOf(Game& game, const TimedOffer& offer) {
    if (offer.isCheap()) return game.texts.getText("superSale");
    if (offer.offerType == OfferType::HSG) return game.texts.getText("saleName");
    return game.texts.getText(shortId(offer.item));
}

SharedOffer makeOffer(Game& game, const TimedOffer& offer, Seconds end) {
    const auto isOnSale = [&game, &offer] { return game.timedOffers.isOnSale(offer); };
    // Once the player has seen the offer, its window doesn't open by itself again for some time. An
    // offer that has run out is over after this, so it needs no block.
    const auto markAsOpened = [&game, &offer, end] {
        if (end > 0) game.timedOffers.block(offer);
    };
    return std::make_shared<MapOffer>(
        MapOffer{.name = offer.item,
                 .hero = offer.heros.empty() ? "" : offer.heros.front(),
                 .show = showOf(game, offer, end),
                 .isOnSale = isOnSale,
                 .opened = markAsOpened});
}

/// Opens the window of an expired offer one last time. Such an offer has no sign.
Task openLastChance(Game& game, SharedOffer offer) {
    co_await playerFree(game);
    if (isWanted(offer->show.offer, game.data, game.heroes)) openWindow(game, offer);
}

/// Opens an offer after the map's news. If the player is busy then, the sign stays, and the window
/// opens at a later visit.
Task openFresh(Game& game, SharedOffer offer) {
    co_await game.observer.heard(MAP_ANIMATIONS_ENDED);
    co_await frames(2);  // lessons that begin now come first
    if (offer->isOnSale() && isPlayerFree(game)) openWindow(game, offer);
}

void showTimedOffers(Game& game) {
    SharedOffer expired, fresh;
    for (const auto& [offer, end, isNew] : game.timedOffers.check()) {
        if (isOnOrder(game, orderOf(*offer))) continue;
        const SharedOffer shown = makeOffer(game, *offer, end);
        if (end == 0) {
            expired = shown;
            continue;
        }
        showSign(game, game.screenScope, shown);
        const bool opensByItself = isNew || !game.timedOffers.isBlocked(*offer);
        if (!fresh && opensByItself) fresh = shown;
    }
    if (expired) {
        game.screenScope.start(openLastChance(game, expired));
    } else if (fresh) {
        game.screenScope.start(openFresh(game, fresh));
    }
}

// ---- the server's sales

void showCloudSales(Game& game) {
    for (const CloudSale& sale : game.cloudSales.checkSale()) {
        downloadImage(game, sale);
        const auto offer = std::make_shared<MapOffer>(
            MapOffer{.name = sale.name,
                     .hero = sale.hero,
                     .show = showOf(game, sale),
                     .isOnSale = [&game, sale] { return game.cloudSales.isOnSale(sale); },
                     .opened = [&game, sale] { downloadImage(game, sale); }});
        showSign(game, game.screenScope, offer);
    }
}

// ---- those that an event begins

SharedOffer makeOffer(Game& game, const EventSale& sale, Seconds end) {
    OfferShow show{.offer = sale,
                   .order = orderOf(sale),
                   .title = game.texts.getText("saleName"),
                   .end = end,
                   .saleName = sale.name};
    const auto isOnSale = [&game, &sale] { return game.eventSales.isOnSale(sale); };
    return std::make_shared<MapOffer>(MapOffer{
        .name = sale.name, .hero = sale.hero, .show = std::move(show), .isOnSale = isOnSale});
}

void beginSale(Game& game, Scope& scope, const EventSale& sale) {
    const auto removeSign = [&game](const EventSale& ended) {
        game.observer.dispatchEvent(REMOVE_MAP_OFFER, ended.name);
    };
    const Seconds end = game.eventSales.start(sale, removeSign);
    game.saves.save();
    const SharedOffer offer = makeOffer(game, sale, end);
    showSign(game, scope, offer);
    if (isPlayerFree(game)) openWindow(game, offer);
}

}  // namespace

void showOffersOnMap(Game& game) {
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] {
        showTimedOffers(game);
        if (game.levels.isConditionMet("cloudSales")) showCloudSales(game);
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

/// The file's name is a hash, so that no text from the server becomes part of a path.
std::string imagePath(const Game& game, const CloudSale& sale) {
    // The hash function FNV-1a.
    constexpr std::uint64_t FNV_START = 0xcbf29ce484222325, FNV_PRIME = 0x100000001b3;
    std::uint64_t hash = FNV_START;
    for (const char letter : sale.name + "\n" + sale.image)
        hash = (hash ^ static_cast<unsigned char>(letter)) * FNV_PRIME;
    return game.folders.documents + "/sales/" + std::to_string(hash);
}

void downloadImage(Game& game, const CloudSale& sale, std::function<void(bool isThere)> done) {
    const std::string path = imagePath(game, sale);
    if (!done) done = [](bool) {};
    if (sale.image.empty()) return done(true);
    if (game.folders.documents.empty()) return done(false);
    if (game.pictures.tryFile(path)) return done(true);
    const auto checkPicture = [&game, path, done](const Network::Response& response) {
        const bool isThere = response.isOk() && game.pictures.tryFile(path);
        if (!isThere) {
            // The file isn't a picture. It is removed, so that the next call downloads it again.
            std::error_code ignored;
            std::filesystem::remove(path, ignored);
            game.log.info("Network error - download failed: " + response.error);
        }
        done(isThere);
    };
    game.network.get(game.scope, {.url = sale.image, .file = path}, checkPicture);
}

}  // namespace ravel
