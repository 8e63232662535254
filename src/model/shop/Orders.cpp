#include "model/shop/Orders.h"

#include "engine/Record.h"
#include "model/Game.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/heroes/SetsManager.h"
#include "model/shop/CloudSales.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "model/shop/NoAdsOffer.h"
#include "model/shop/Purchase.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

using Cards = std::vector<CardRecord>;
using Names = std::vector<std::string>;
using Contents = std::map<std::string, Names>;

// ---- in the save

constexpr const char* KEY = "orders";
constexpr const char* GRANTED = "grantedOrders";

/// Of the wait for the store's answer.
std::string checkOf(const std::string& product) { return "check " + product; }

struct Stored {
    std::string kind;
    Contents contents{};
};

Contents contentsOf(const Offer& offer) {
    Contents contents{{"heroes", offer.heros}, {"cards", offer.cards}};
    for (const auto& [deck, count] : offer.grades)
        contents["decks"].insert(contents["decks"].end(), std::max(count, 0), deck);
    return contents;
}

Contents with(Contents contents, const std::string& key, const std::string& text) {
    if (!text.empty()) contents[key] = {text};
    return contents;
}

Stored stored(const goods::ShopGoods&) { return {"product"}; }
Stored stored(const goods::NoAds& goods) {
    return {"noAds", {{"gems", {std::to_string(goods.gems)}}}};
}
Stored stored(const goods::Set& goods) {
    return {"set", {{"hero", {goods.hero}}, {"set", {goods.set}}}};
}
Stored stored(const goods::Hero& goods) {
    return {"hero", {{"hero", {goods.hero}}, {"set", {goods.offer}}}};
}
Stored stored(const goods::Timed& goods) { return {"timedOffer", contentsOf(goods.offer)}; }
Stored stored(const goods::Cloud& goods) {
    return {"cloudSale", with(with(contentsOf(goods.offer), "name", goods.name), "id", goods.id)};
}
Stored stored(const goods::Event& goods) {
    return {"eventSale", with(contentsOf(goods.offer), "name", goods.name)};
}
Stored stored(const goods::Foreign& goods) { return {goods.kind, goods.contents}; }

Order orderIn(const std::string& item, const std::string& kind, const Contents& contents) {
    const auto namesAt = [&contents](const char* key) {
        const auto found = contents.find(key);
        return found == contents.end() ? Names{} : found->second;
    };
    const auto textAt = [&namesAt](const char* key) {
        const Names names = namesAt(key);
        return names.empty() ? "" : names.front();
    };
    Offer offer{.item = item, .heros = namesAt("heroes"), .cards = namesAt("cards")};
    for (const std::string& deck : namesAt("decks")) {
        if (offer.grades.empty() || offer.grades.back().deck != deck)
            offer.grades.push_back({deck, 0});
        ++offer.grades.back().count;
    }
    if (kind == "product") return {item, goods::ShopGoods{}};
    if (kind == "noAds") return {item, goods::NoAds{std::atoi(textAt("gems").c_str())}};
    if (kind == "set") return {item, goods::Set{textAt("hero"), textAt("set")}};
    if (kind == "hero") return {item, goods::Hero{textAt("hero"), textAt("set")}};
    if (kind == "timedOffer") return {item, goods::Timed{offer}};
    if (kind == "cloudSale") return {item, goods::Cloud{offer, textAt("name"), textAt("id")}};
    if (kind == "eventSale") return {item, goods::Event{offer, textAt("name")}};
    return {item, goods::Foreign{kind, contents}};
}

// ---- what nobody needs twice: heroes and sets

Names onlyOnce(const goods::Set& goods) { return {goods.set}; }
Names onlyOnce(const goods::Hero& goods) {
    return goods.offer == goods.hero ? Names{goods.hero} : Names{goods.hero, goods.offer};
}
template <class Goods>
Names onlyOnce(const Goods& goods) {
    if constexpr (requires { goods.offer.heros; }) return goods.offer.heros;
    return {};
}

// ---- whether this version has all that is in it; throws if not

void checkHero(const Game& game, const std::string& hero) {
    if (!game.heroDefinitions.has(hero)) throw DataError("There is no hero " + hero);
}

void checkSet(const Game& game, const std::string& set) {
    if (game.heroSets.cardsOf(set).empty()) throw DataError("There is no set " + set);
}

void check(const Game& game, const std::string& item, const goods::ShopGoods&) {
    game.products.product(item);
}
void check(const Game&, const std::string&, const goods::NoAds&) {}
void check(const Game& game, const std::string&, const goods::Set& goods) {
    checkHero(game, goods.hero);
    checkSet(game, goods.set);
}
void check(const Game& game, const std::string&, const goods::Hero& goods) {
    checkHero(game, goods.hero);
    if (goods.offer != goods.hero) checkSet(game, goods.offer);
}
void check(const Game&, const std::string&, const goods::Foreign& goods) {
    throw DataError("Nobody here sells " + goods.kind);
}
template <class Goods>
void check(const Game& game, const std::string&, const Goods& goods) {
    const Offer& offer = goods.offer;
    game.cardTypes.getCards(offer.cards);
    for (const auto& [deck, count] : offer.grades) game.cardTypes.getDeck(deck);
    for (const std::string& hero : offer.heros) checkHero(game, hero);
}

// ---- granting

Cards give(Game& game, const std::string& item, const goods::ShopGoods&) {
    return giveContentById(game, item);
}

Cards give(Game& game, const std::string& item, const goods::NoAds& goods) {
    giveNoAdsBonus(game, {item, goods.gems});
    return {};
}

Cards give(Game& game, const std::string&, const goods::Set& goods) {
    giveSet(game, goods.hero, goods.set);
    return {};
}

Cards give(Game& game, const std::string&, const goods::Hero& goods) {
    // His level is that of the day on which he comes.
    game.heroes.rememberLevel(goods.hero);
    hireHero(game, goods.hero, goods.offer);
    return {};
}

Cards give(Game& game, const std::string& item, const goods::Timed& goods) {
    Cards cards = giveOffer(game, goods.offer);
    game.timedOffers.finish(item, true);
    Facts facts{{"amount", numberText(game.data.priceOf(item))},
                {"currency", game.data.currency},
                {"item", item}};
    const TimedOffer* sold = game.timedOffers.getSaleData(item);
    if (sold && sold->line == OfferLine::Heroes)
        facts.push_back({"HardValue", contentsOf(goods.offer, game.cardTypes).gems});
    game.analytics.send(DataSender::OFFER, facts);
    return cards;
}

Cards give(Game& game, const std::string& item, const goods::Cloud& goods) {
    game.analytics.send(DataSender::LIVE_OPS_BUY,
                        {{"name", goods.name}, {"id", goods.id}, {"item", item}});
    return giveOffer(game, goods.offer);
}

Cards give(Game& game, const std::string&, const goods::Event& goods) {
    const auto& sales = game.eventSales.all();
    const auto sale = std::ranges::find(sales, goods.name, &EventSale::name);
    if (sale != sales.end()) game.eventSales.finish(*sale);
    return giveOffer(game, goods.offer);
}

Cards give(Game&, const std::string&, const goods::Foreign&) { return {}; }

/// What heroes cost who have joined the player in another way since he ordered them.
int worthOfOwned(const Game& game, const Names& goods) {
    int gems = 0;
    for (const std::string& name : goods) {
        if (game.heroes.isMyHero(name)) gems += game.heroSets.gemsForHero(name);
    }
    return gems;
}

Cards giveAll(Game& game, const Order& order) {
    const auto all = [&](const auto& goods) {
        check(game, order.item, goods);
        const SaveScope oneSave(game.saves);
        game.data.updatePayTypeByItem(order.item);
        const int worth = worthOfOwned(game, onlyOnce(goods));
        Cards cards = give(game, order.item, goods);
        if (worth > 0) {
            game.observer.dispatchEvent(ADD_GEM, worth);
            game.shared<OpenOrders>().news.emit(game.texts.getText("purchase_exchanged", {worth}));
        }
        return cards;
    };
    return std::visit(all, order.goods);
}

/// The newest of that product: those before it were answered with a failure.
auto findOrder(std::vector<Order>& orders, const std::string& product) {
    const auto found = std::ranges::find(orders.rbegin(), orders.rend(), product, &Order::item);
    return found == orders.rend() ? orders.end() : std::prev(found.base());
}

}  // namespace

Order orderOf(const std::string& product) { return {product, goods::ShopGoods{}}; }

Order orderOf(const NoAdsOffer& offer) { return {offer.item, goods::NoAds{offer.gems}}; }

Order orderOf(const TimedOffer& offer) { return {offer.item, goods::Timed{offer}}; }

Order orderOf(const CloudSale& sale) { return {sale.item, goods::Cloud{sale, sale.name, sale.id}}; }

Order orderOf(const EventSale& sale) { return {sale.item, goods::Event{sale, sale.name}}; }

Order orderOf(const Game& game, const std::string& hero, const SetOffer& offer) {
    if (game.heroes.isMyHero(hero)) return {offer.item, goods::Set{hero, offer.name}};
    return {offer.item, goods::Hero{hero, offer.name}};
}

void addOrderSection(OpenOrders& orders, LoadSave& saves) {
    const auto write = [&orders](Json& record) {
        Json& save = objectAt(record, "save");
        save.erase(KEY);
        for (const Order& order : orders.list) {
            const auto [kind, contents] =
                std::visit([](const auto& goods) { return stored(goods); }, order.goods);
            save[KEY].push_back({{"item", order.item}, {"kind", kind}, {"contents", contents}});
        }
        save.erase(GRANTED);
        if (!orders.granted.empty()) save[GRANTED] = orders.granted;
    };
    const auto read = [&orders](const Json& record) {
        const Json& save = member(record, "save");
        orders.list.clear();
        for (const Json& order : entries(save, KEY)) {
            Contents contents;
            for (const auto& [key, texts] : members(order, "contents"))
                contents[key] = textsAt(member(order, "contents"), key);
            orders.list.push_back(orderIn(valueOr<std::string>(order, "item", ""),
                                          valueOr<std::string>(order, "kind", ""), contents));
        }
        orders.granted = textsAt(save, GRANTED);
    };
    saves.addSection({write, read, [read] { read(Json()); }});
}

bool isOnOrder(Game& game, const Order& wanted) {
    const auto namesIn = [](const Order& order) {
        return std::visit([](const auto& goods) { return onlyOnce(goods); }, order.goods);
    };
    return std::ranges::any_of(game.shared<OpenOrders>().list, [&](const Order& order) {
        if (game.timers.get(checkOf(order.item), DAY) == 0) return false;
        const Names names = namesIn(wanted);
        return order.item == wanted.item ||
               std::ranges::any_of(namesIn(order), [&names](const std::string& name) {
                   return std::ranges::count(names, name) > 0;
               });
    });
}

bool openOrder(Game& game, const Order& order) {
    // The store tells of a payment by its product alone, so the one before has to be done with.
    if (!reportGranted(game)) return false;
    game.shared<OpenOrders>().list.push_back(order);
    holdOrder(game, order.item);
    const bool isSaved = game.saves.flush();
    if (!isSaved) cancelOrder(game, order.item, true);
    return isSaved;
}

void cancelOrder(Game& game, const std::string& product, bool isCertain) {
    auto& open = game.shared<OpenOrders>().list;
    game.timers.remove(checkOf(product));
    if (std::ranges::count(open, product, &Order::item) > (isCertain ? 0 : 1))
        open.erase(findOrder(open, product));
    game.saves.save();
}

void holdOrder(Game& game, const std::string& product) {
    game.timers.start(checkOf(product), DAY);
    game.saves.save();
}

std::optional<Cards> deliverOrder(Game& game, const std::string& product) {
    auto& [open, granted, news] = game.shared<OpenOrders>();
    const auto paid = findOrder(open, product);
    if (paid == open.end()) {
        game.log.warning("Nobody has ordered " + product);
        return std::nullopt;
    }
    Cards cards;
    try {
        const SaveScope oneSave(game.saves);
        cards = giveAll(game, *paid);
        open.erase(paid);
        granted.push_back(product);
        game.timers.remove(checkOf(product));
        game.saves.save();
    } catch (const DataError& problem) {
        game.log.warning("What is paid for can't be granted: " + std::string(problem.what()));
        news.emit(game.texts.getText("purchase_kept"));
        return std::nullopt;
    }
    reportGranted(game);
    return cards;
}

bool reportGranted(Game& game) {
    auto& granted = game.shared<OpenOrders>().granted;
    if (granted.empty()) return true;
    if (!game.saves.flush()) return false;
    for (const std::string& product : std::exchange(granted, {})) game.store.acknowledge(product);
    return true;
}

}  // namespace ravel
