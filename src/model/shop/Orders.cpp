#include "model/shop/Orders.h"

#include "model/Game.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/shop/CloudSales.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "model/shop/NoAdsOffer.h"
#include "model/shop/Purchase.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

using Cards = std::vector<CardRecord>;

// As they stand in saves.
constexpr const char* KEY = "orders";
constexpr const char* PRODUCT = "product";
constexpr const char* NO_ADS = "noAds";
constexpr const char* SET = "set";
constexpr const char* HERO = "hero";
constexpr const char* TIMED_OFFER = "timedOffer";
constexpr const char* CLOUD_SALE = "cloudSale";
constexpr const char* EVENT_SALE = "eventSale";

/// Of the wait in which the store checks a payment.
std::string checkOf(const std::string& product) { return "check " + product; }

std::string textAt(const Order& order, const char* key) {
    const auto found = order.contents.find(key);
    return found == order.contents.end() || found->second.empty() ? "" : found->second.front();
}

Order orderOf(const Offer& offer, const char* kind, const std::string& name = {},
              const std::string& id = {}) {
    Order order{offer.item, kind, {{"heroes", offer.heros}, {"cards", offer.cards}}};
    for (const auto& [deck, count] : offer.grades)
        order.contents["decks"].insert(order.contents["decks"].end(), std::max(count, 0), deck);
    if (!name.empty()) order.contents["name"] = {name};
    if (!id.empty()) order.contents["id"] = {id};
    return order;
}

Offer offerIn(const Order& order) {
    const auto textsOf = [&order](const char* key) {
        const auto found = order.contents.find(key);
        return found == order.contents.end() ? std::vector<std::string>() : found->second;
    };
    Offer offer{.item = order.item, .heros = textsOf("heroes"), .cards = textsOf("cards")};
    for (const std::string& deck : textsOf("decks")) offer.grades.push_back({deck, 1});
    return offer;
}

Cards giveTimedOffer(Game& game, const Order& order) {
    const Offer offer = offerIn(order);
    Cards cards = giveOffer(game, offer);
    game.timedOffers.finish(order.item, true);
    Facts facts{{"amount", numberText(game.data.priceOf(order.item))},
                {"currency", game.data.currency},
                {"item", order.item}};
    const TimedOffer* sold = game.timedOffers.getSaleData(order.item);
    if (sold && sold->line == OfferLine::Heroes)
        facts.push_back({"HardValue", contentsOf(offer, game.cardTypes).gems});
    game.analytics.send(DataSender::OFFER, facts);
    return cards;
}

Cards giveCloudSale(Game& game, const Order& order) {
    game.analytics.send(
        DataSender::LIVE_OPS_BUY,
        {{"name", textAt(order, "name")}, {"id", textAt(order, "id")}, {"item", order.item}});
    return giveOffer(game, offerIn(order));
}

Cards giveEventSale(Game& game, const Order& order) {
    const auto& sales = game.eventSales.all();
    const auto sale = std::ranges::find(sales, textAt(order, "name"), &EventSale::name);
    if (sale != sales.end()) game.eventSales.finish(*sale);
    return giveOffer(game, offerIn(order));
}

Cards giveContents(Game& game, const Order& order) {
    if (order.kind == PRODUCT) return giveContentById(game, order.item);
    if (order.kind == TIMED_OFFER) return giveTimedOffer(game, order);
    if (order.kind == CLOUD_SALE) return giveCloudSale(game, order);
    if (order.kind == EVENT_SALE) return giveEventSale(game, order);
    if (order.kind == SET) giveSet(game, textAt(order, "hero"), textAt(order, "set"));
    if (order.kind == HERO) {
        // After a restart nobody has looked at him yet.
        game.heroes.refreshOffer(textAt(order, "hero"));
        hireHero(game, textAt(order, "hero"), textAt(order, "set"));
    }
    if (order.kind == NO_ADS) {
        const int gems = std::atoi(textAt(order, "gems").c_str());
        giveNoAdsBonus(game, {order.item, gems});
    }
    return {};
}

}  // namespace

Order orderOf(const std::string& product) { return {product, PRODUCT}; }

Order orderOf(const NoAdsOffer& offer) {
    return {offer.item, NO_ADS, {{"gems", {std::to_string(offer.gems)}}}};
}

Order orderOf(const TimedOffer& offer) { return orderOf(offer, TIMED_OFFER); }

Order orderOf(const CloudSale& sale) { return orderOf(sale, CLOUD_SALE, sale.name, sale.id); }

Order orderOf(const EventSale& sale) { return orderOf(sale, EVENT_SALE, sale.name); }

Order orderSet(const std::string& product, const std::string& hero, const std::string& set) {
    return {product, SET, {{"hero", {hero}}, {"set", {set}}}};
}

Order orderHero(const std::string& product, const std::string& hero, const std::string& offer) {
    return {product, HERO, {{"hero", {hero}}, {"set", {offer}}}};
}

void addOrderSection(OpenOrders& orders, LoadSave& saves) {
    const auto write = [&orders](Json& record) {
        Json& save = objectAt(record, "save");
        save.erase(KEY);
        for (const Order& order : orders.list) {
            save[KEY].push_back(
                {{"item", order.item}, {"kind", order.kind}, {"contents", order.contents}});
        }
    };
    const auto read = [&orders](const Json& record) {
        orders.list.clear();
        for (const Json& stored : entries(member(record, "save"), KEY)) {
            Order order{valueOr<std::string>(stored, "item", ""),
                        valueOr<std::string>(stored, "kind", "")};
            const Json& contents = member(stored, "contents");
            for (const auto& [key, texts] : members(stored, "contents"))
                order.contents[key] = textsAt(contents, key);
            orders.list.push_back(std::move(order));
        }
    };
    saves.addSection({write, read, [&orders] { orders.list.clear(); }});
}

void openOrder(Game& game, const Order& order) {
    game.shared<OpenOrders>().list.push_back(order);
    game.saves.save();
}

void cancelOrder(Game& game, const Order& order, bool isCertain) {
    auto& open = game.shared<OpenOrders>().list;
    if (std::ranges::count(open, order) < (isCertain ? 1 : 2)) return;
    open.erase(std::ranges::find(open, order));
    game.saves.save();
}

void holdOrder(Game& game, const Order& order) {
    game.timers.start(checkOf(order.item), DAY);
    game.saves.save();
}

bool isBeingChecked(const Game& game, const std::string& product) {
    return game.timers.get(checkOf(product), DAY) > 0;
}

std::vector<CardRecord> deliverOrder(Game& game, const Order& order) {
    auto& open = game.shared<OpenOrders>().list;
    const auto found = std::ranges::find(open, order);
    if (found == open.end()) return {};
    const Order paid = *found;  // `order` may be that very entry
    open.erase(found);
    game.timers.remove(checkOf(paid.item));
    const SaveScope oneSave(game.saves);
    game.data.updatePayTypeByItem(paid.item);
    Cards cards = giveContents(game, paid);
    game.saves.save();
    return cards;
}

void awaitLatePayments(Game& game) {
    game.store.onLatePayment(game.scope, [&game](const std::string& product) {
        auto& [open, arrived] = game.shared<OpenOrders>();
        const auto order = std::ranges::find(open, product, &Order::item);
        if (order == open.end()) return game.log.warning("Nobody has ordered " + product);
        deliverOrder(game, *order);
        arrived.emit();
    });
}

}  // namespace ravel
