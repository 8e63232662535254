/*
 * Keeps what the player has ordered until it is paid for and granted. `openOrder` writes an order
 * with its contents and hero levels to the disk. When a receipt arrives, `deliverOrder` finds the
 * last order of the product, checks that its contents exist here, and grants them through the
 * `give` overload for that kind of goods. The receipt goes into `granted`, which prevents a second
 * grant, and into `unreported`, which `storeAndReport` passes to the store only after the save is
 * on the disk. A timer for each product marks payments that the store may still be checking.
 */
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
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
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

/// The name of the timer that runs while the store checks a payment.
std::string checkTimerOf(const std::string& product) { return "check " + product; }

// The saved form of goods. Each kind and key that `toStored` writes must also be known to
// `readOrder`, so the two have to change together.
struct Stored {
    std::string kind;
    Contents contents{};
};

Contents contentsOf(const Offer& offer) {
    Contents contents{{"heroes", offer.heros}, {"cards", offer.cards}};
    // The contents hold only texts, so a deck is repeated as often as its count: 2 of deck A and 1
    // of deck B become A, A, B. A negative count adds nothing.
    for (const auto& [deck, count] : offer.grades)
        contents["decks"].insert(contents["decks"].end(), std::max(count, 0), deck);
    return contents;
}

Contents withText(Contents contents, const std::string& key, const std::string& text) {
    // An empty text writes no key. `readOrder` turns a missing key into an empty text again, so
    // nothing is lost.
    if (!text.empty()) contents[key] = {text};
    return contents;
}

Stored toStored(const goods::ShopGoods&) { return {"product"}; }
Stored toStored(const goods::NoAds& goods) {
    return {"noAds", {{"gems", {std::to_string(goods.gems)}}}};
}
Stored toStored(const goods::Set& goods) {
    return {"set", {{"hero", {goods.hero}}, {"set", {goods.set}}}};
}
Stored toStored(const goods::Hero& goods) {
    return {"hero", {{"hero", {goods.hero}}, {"set", {goods.offer}}}};
}
Stored toStored(const goods::Timed& goods) { return {"timedOffer", contentsOf(goods.offer)}; }
Stored toStored(const goods::Cloud& goods) {
    const Contents named = withText(contentsOf(goods.offer), "name", goods.name);
    return {"cloudSale", withText(named, "id", goods.id)};
}
Stored toStored(const goods::Event& goods) {
    return {"eventSale", withText(contentsOf(goods.offer), "name", goods.name)};
}

Json writeOrder(const Order& order) {
    const auto write = [&order](const auto& goods) -> Json {
        // Goods with a `stored` member are orders of a kind that `readOrder` didn't know. Their
        // JSON is written back unchanged, so that they survive loading and saving here.
        constexpr bool isForeign = requires { *goods.stored; };
        if constexpr (isForeign) {
            return *goods.stored;
        } else {
            const auto [kind, contents] = toStored(goods);
            Json record{{"item", order.item}, {"kind", kind}, {"contents", contents}};
            if (!order.levels.empty()) record["levels"] = order.levels;
            return record;
        }
    };
    return std::visit(write, order.goods);
}

Order readOrder(const Json& stored) {
    const auto item = valueOr<std::string>(stored, "item", "");
    const auto kind = valueOr<std::string>(stored, "kind", "");
    std::map<std::string, int> levels;
    for (const auto& [hero, level] : members(stored, "levels")) levels[hero] = valueOr(level, 0);
    const auto namesAt = [&contents = member(stored, "contents")](const char* key) {
        return textsAt(contents, key);
    };
    const auto textAt = [&namesAt](const char* key) {
        const Names names = namesAt(key);
        return names.empty() ? "" : names.front();
    };
    Offer offer{.item = item, .heros = namesAt("heroes"), .cards = namesAt("cards")};
    for (const std::string& deck : namesAt("decks")) {
        // Reverses the repetition in `contentsOf`: A, A, B become 2 of deck A and 1 of deck B.
        // Only neighbours are joined, so A, B, A gives three shares, which still draw the same
        // number from each deck.
        const bool isNextDeck = offer.grades.empty() || offer.grades.back().deck != deck;
        if (isNextDeck) offer.grades.push_back({deck, 0});
        ++offer.grades.back().count;
    }
    if (kind == "product") return {item, goods::ShopGoods{}};
    if (kind == "noAds") return {item, goods::NoAds{std::atoi(textAt("gems").c_str())}};
    if (kind == "set") return {item, goods::Set{textAt("hero"), textAt("set")}};
    if (kind == "hero") return {item, goods::Hero{textAt("hero"), textAt("set")}, levels};
    if (kind == "timedOffer") return {item, goods::Timed{offer}, levels};
    if (kind == "cloudSale")
        return {item, goods::Cloud{offer, textAt("name"), textAt("id")}, levels};
    if (kind == "eventSale") return {item, goods::Event{offer, textAt("name")}, levels};
    // An unknown kind keeps its whole JSON instead of being dropped. `check` refuses to grant it,
    // and the order stays in the list.
    return {item, goods::Foreign{std::make_shared<const Json>(stored)}};
}

// ---- heroes and sets, which nobody needs twice

Names heroesAndSets(const goods::Set& goods) { return {goods.set}; }
Names heroesAndSets(const goods::Hero& goods) {
    // If a hero is sold without a set, the offer bears his own name, which must be listed only
    // once. Otherwise `gemsForOwnedHeroes` would count him twice.
    return goods.offer == goods.hero ? Names{goods.hero} : Names{goods.hero, goods.offer};
}
template <class Goods>
Names heroesAndSets(const Goods& goods) {
    // Goods without an offer that has heroes, such as gems from the shop, give an empty list. So
    // they never clash with another order through a hero or set.
    if constexpr (requires { goods.offer.heros; }) return goods.offer.heros;
    return {};
}
Names heroesAndSets(const Order& order) {
    return std::visit([](const auto& goods) { return heroesAndSets(goods); }, order.goods);
}

/// Returns those heroes in the order whom the player doesn't own yet.
Names heroesToJoin(const Game& game, const Order& order) {
    // Starts from the heroes whom the player lacks and keeps those that the order names. The names
    // of sets match no hero here and so drop out without a test of their own.
    Names heroes = game.heroes.getNotMyHeros();
    std::erase_if(heroes, [names = heroesAndSets(order)](const std::string& hero) {
        return std::ranges::count(names, hero) == 0;
    });
    return heroes;
}

// ---- text keys of titles

std::string titleOf(const Game& game, const std::string& item, const goods::ShopGoods&) {
    return game.products.titleOf(item);
}
std::string titleOf(const Game&, const std::string&, const goods::NoAds&) { return "noads_title"; }
std::string titleOf(const Game&, const std::string&, const goods::Set& goods) { return goods.set; }
std::string titleOf(const Game&, const std::string&, const goods::Hero& goods) {
    return goods.offer;
}
template <class Goods>
std::string titleOf(const Game&, const std::string& item, const Goods&) {
    return shortId(item);
}

// ---- checks, which throw if this version doesn't have the contents of an order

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
    // An offer with the hero's own name contains no set, so there is none to look for.
    if (goods.offer != goods.hero) checkSet(game, goods.offer);
}
void check(const Game&, const std::string&, const goods::Foreign& goods) {
    throw DataError("Nobody here sells " + valueOr<std::string>(*goods.stored, "kind", "this"));
}
template <class Goods>
void check(const Game& game, const std::string&, const Goods& goods) {
    const Offer& offer = goods.offer;
    // The results aren't used. These calls are made for the exceptions that unknown cards and
    // decks cause, before anything is granted.
    game.cardTypes.getCards(offer.cards);
    for (const auto& [deck, count] : offer.grades) game.cardTypes.getDeck(deck);
    for (const std::string& hero : offer.heros) checkHero(game, hero);
}
void check(const Game& game, const Order& order) {
    std::visit([&](const auto& goods) { check(game, order.item, goods); }, order.goods);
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
    hireHero(game, goods.hero, goods.offer);
    return {};
}

Cards give(Game& game, const std::string& item, const goods::Timed& goods) {
    Cards cards = giveOffer(game, goods.offer);
    game.timedOffers.finish(item, true);
    Facts facts = factsOfPayment(game, item);
    // The order has its own copy of the contents, so it can be granted even if the product is no
    // longer among the timed offers. Then `sold` is null, and the gem value is left out of the
    // report.
    const TimedOffer* sold = game.timedOffers.getSaleData(item);
    if (sold && sold->line == OfferLine::Heroes)
        facts.push_back({"HardValue", contentsOf(goods.offer, game.cardTypes).gems});
    game.analytics.send(DataSender::OFFER, facts);
    return cards;
}

Cards give(Game& game, const std::string& item, const goods::Cloud& goods) {
    Cards cards = giveOffer(game, goods.offer);
    game.analytics.send(DataSender::LIVE_OPS_BUY,
                        {{"name", goods.name}, {"id", goods.id}, {"item", item}});
    return cards;
}

Cards give(Game& game, const std::string&, const goods::Event& goods) {
    const auto& sales = game.eventSales.all();
    const auto sale = std::ranges::find(sales, goods.name, &EventSale::name);
    // The sale may have ended between the order and the payment. Then there is nothing to finish,
    // but the contents still come from the order.
    if (sale != sales.end()) game.eventSales.finish(*sale);
    return giveOffer(game, goods.offer);
}

// `deliverOrder` calls `check` first, which throws for these goods. This overload is there because
// `std::visit` needs one for each kind.
Cards give(Game&, const std::string&, const goods::Foreign&) { return {}; }

/// Returns the price in gems of those heroes in an order whom the player has meanwhile got in
/// another way.
int gemsForOwnedHeroes(const Game& game, const Names& goods) {
    int gems = 0;
    for (const std::string& name : goods) {
        if (game.heroes.isMyHero(name)) gems += game.heroSets.gemsForHero(name);
    }
    return gems;
}

Cards giveAll(Game& game, const Order& order) {
    // The levels must be set before `give` runs, since the heroes join there. Heroes whom the
    // player already owns aren't in this list and keep their level.
    for (const std::string& hero : heroesToJoin(game, order)) {
        const auto shown = order.levels.find(hero);
        // Older versions haven't stored the level at which the hero joins. Then he joins at the
        // level at which he would be offered now.
        const bool isStored = shown != order.levels.end();
        const int level = isStored ? shown->second : game.heroes.getNewHeroLevel(hero);
        game.heroes.rememberLevel(hero, level);
    }
    game.data.updatePayTypeByItem(order.item);
    // Counted before the grant, because afterwards the heroes from this order would be owned too.
    // If it contains A and B and the player already has A, only A's price is returned; counted
    // later, B's would be added.
    const int gemsInReturn = gemsForOwnedHeroes(game, heroesAndSets(order));
    Cards cards =
        std::visit([&](const auto& goods) { return give(game, order.item, goods); }, order.goods);
    if (gemsInReturn > 0) {
        game.observer.dispatchEvent(ADD_GEM, gemsInReturn);
        game.orders.news.emit(game.texts.getText("purchase_exchanged", {gemsInReturn}));
    }
    return cards;
}

auto findLastOrder(std::vector<Order>& orders, const std::string& product) {
    const auto found = std::ranges::find(orders.rbegin(), orders.rend(), product, &Order::item);
    // `base()` of a reverse iterator points one place behind the element found, hence `prev`. In
    // the list X, Y, X, a search for X gives the third order. Without a match the result is
    // `end()`.
    return found == orders.rend() ? orders.end() : std::prev(found.base());
}

/// A payment without an order was probably made before the game was installed again. It can be
/// granted if the product always has the same contents, and if there is no other save slot that may
/// have the order.
bool canBeGrantedWithoutOrder(const Game& game, const std::string& product) {
    return game.products.hasFixedContents(product) && game.saves.isOnlyGame();
}

/// Writes the save to the disk, and then tells the store which payments were granted. Returns false
/// if the save can't be written.
bool storeAndReport(Game& game) {
    // The disk comes first. If the store were told first and the program then ended, the payment
    // would be settled while the save knew nothing of the grant. After a failure the receipts stay
    // in `unreported` for the next call.
    if (!game.saves.flush()) return false;
    std::vector<std::string>& unreported = game.orders.unreported;
    // The loop runs over a copy, so a receipt that is added to `unreported` during `acknowledge`
    // can't disturb it and waits for the next call.
    const std::vector<std::string> receipts = unreported;
    unreported.clear();
    for (const std::string& receipt : receipts) game.store.acknowledge(receipt);
    return true;
}

}  // namespace

Order orderOf(const std::string& product) { return {product, goods::ShopGoods{}}; }

Order orderOf(const NoAdsOffer& offer) { return {offer.item, goods::NoAds{offer.gems}}; }

Order orderOf(const TimedOffer& offer) { return {offer.item, goods::Timed{offer}}; }

Order orderOf(const CloudSale& sale) { return {sale.item, goods::Cloud{sale, sale.name, sale.id}}; }

Order orderOf(const EventSale& sale) { return {sale.item, goods::Event{sale, sale.name}}; }

Order orderOf(const Game& game, const std::string& hero, const SetOffer& offer) {
    // An owned hero needs only the set. Otherwise the order covers the hero as well, and
    // `hireHero` grants both.
    if (game.heroes.isMyHero(hero)) return {offer.item, goods::Set{hero, offer.name}};
    return {offer.item, goods::Hero{hero, offer.name}};
}

Orders::Orders(LoadSave& saves) {
    const auto write = [this](Json& record) {
        Json& save = objectAt(record, "save");
        // The old list is erased first. Otherwise `push_back` would add to the orders of the last
        // save, and an empty list would leave them in place.
        save.erase(KEY);
        for (const Order& order : list) save[KEY].push_back(writeOrder(order));
        save.erase(GRANTED);
        if (!granted.empty()) save[GRANTED] = granted;
    };
    const auto read = [this](const Json& record) {
        const Json& save = member(record, "save");
        list.clear();
        for (const Json& order : entries(save, KEY)) list.push_back(readOrder(order));
        granted = textsAt(save, GRANTED);
        // This list isn't saved. If the store delivers a receipt again after loading,
        // `deliverOrder` finds it in `granted` and puts it back here.
        unreported.clear();
    };
    // The third function resets the section by reading an empty record, which clears all three
    // lists.
    saves.addSection({write, read, [read] { read(Json()); }});
}

// Copies the orders of the present game into `record`, so that they aren't lost when that save is
// loaded in its place. The orders already in `record` stay in front.
void keepOrders(Game& game, Json& record) {
    Json& save = objectAt(record, "save");
    // Without a list of granted receipts in `record`, loading would keep that of the present game.
    save.emplace(GRANTED, Json::array());
    Json& list = save[KEY];
    if (!list.is_array()) list = Json::array();
    for (const Order& order : game.orders.list) {
        Json ours = writeOrder(order);
        // Compares the written form, so calling this twice with the same record adds nothing the
        // second time.
        if (std::ranges::count(list, ours) == 0) list.push_back(std::move(ours));
    }
}

std::string nameOfOrdered(Game& game, const std::string& product) {
    std::vector<Order>& orders = game.orders.list;
    const auto last = findLastOrder(orders, product);
    const Order order = last == orders.end() ? orderOf(product) : *last;
    const std::string title =
        std::visit([&](const auto& goods) { return titleOf(game, product, goods); }, order.goods);
    // The title may be a set's name or a short product id for which there is no text. Then the
    // general name for a sale is used.
    return game.texts.getText(game.texts.has(title) ? title : "saleName");
}

// True if the store may still confirm a payment for the same product, or for another one that
// contains the same hero or set. An order that is merely in the list doesn't count: its timer must
// be running and the store must still expect an answer. So a hero in an unsettled timed offer also
// holds back a set offer that includes him.
bool isOnOrder(Game& game, const Order& wanted) {
    const auto isWanted = [names = heroesAndSets(wanted)](const std::string& heroOrSet) {
        return std::ranges::count(names, heroOrSet) > 0;
    };
    return std::ranges::any_of(game.orders.list, [&](const Order& order) {
        const bool isStoreChecking = game.timers.get(checkTimerOf(order.item), DAY) > 0 &&
                                     game.store.mayStillConfirm(order.item);
        if (!isStoreChecking) return false;
        return order.item == wanted.item || std::ranges::any_of(heroesAndSets(order), isWanted);
    });
}

// Returns true only when the order is on the disk. If the save can't be written, the list is as
// before and the product's timer is removed.
bool openOrder(Game& game, const Order& order) {
    std::vector<Order>& all = game.orders.list;
    // The whole list is copied because a failure has to undo two changes: the removal of equal
    // orders and the new one at the end.
    const std::vector<Order> before = all;
    Order opened = order;
    for (const std::string& hero : heroesToJoin(game, order))
        opened.levels[hero] = game.heroes.getOfferedLevel(hero);
    // If a player tries to buy the same thing several times, each try replaces the order of the one
    // before.
    const auto isSame = [written = writeOrder(opened)](const Order& old) {
        return writeOrder(old) == written;
    };
    // The written form includes the hero levels. If a hero was offered at level 4 and is now
    // offered at level 5, both orders stay, and the next payment is for the later one.
    std::erase_if(all, isSame);
    all.push_back(std::move(opened));
    holdOrder(game, order.item);
    const bool isOnDisk = storeAndReport(game);
    if (isOnDisk) return true;
    all = before;
    releaseOrder(game, order.item);
    return false;
}

void holdOrder(Game& game, const std::string& product) {
    game.timers.start(checkTimerOf(product), DAY);
    game.saves.save();
}

void releaseOrder(Game& game, const std::string& product) {
    game.timers.remove(checkTimerOf(product));
    game.saves.save();
}

// Returns the granted cards, which may be an empty list, or nothing if this call grants nothing:
// the receipt was granted before, it has no order that can be used, or the contents don't exist
// here.
std::optional<Cards> deliverOrder(Game& game, const Receipt& receipt) {
    Orders& orders = game.orders;
    auto paid = findLastOrder(orders.list, receipt.product);
    const bool isOrdered = paid != orders.list.end();
    const auto isGranted = [&orders](const std::string& name) {
        return std::ranges::count(orders.granted, name) > 0;
    };
    // Older versions have recorded the product instead of the receipt, and have deleted the order.
    const bool wasGrantedByOlder = !isOrdered && isGranted(receipt.product);
    if (wasGrantedByOlder || isGranted(receipt.id)) {
        // The store has delivered a receipt that is already granted, so it is reported once more,
        // and nothing is given again.
        orders.unreported.push_back(receipt.id);
        storeAndReport(game);
        return std::nullopt;
    }
    if (!isOrdered) {
        game.log.warning("Nobody has ordered " + receipt.product);
        if (orders.isGameAwaited || !canBeGrantedWithoutOrder(game, receipt.product)) {
            // The receipt is neither recorded as granted nor acknowledged, so the payment stays
            // open.
            orders.unclaimed.push_back(receipt);
            return std::nullopt;
        }
        // `paid` was the end of the list, and inserting makes that iterator invalid. It must be
        // replaced by the one that `insert` returns.
        paid = orders.list.insert(orders.list.end(), orderOf(receipt.product));
    }
    try {
        // This must come before the receipt is recorded. If it throws, the order and the receipt
        // remain untouched, and a later delivery can still succeed.
        check(game, *paid);
    } catch (const DataError& problem) {
        game.log.warning("What is paid for can't be granted: " + std::string(problem.what()));
        orders.news.emit(game.texts.getText("purchase_kept"));
        return std::nullopt;
    }
    Cards cards;
    {
        const SaveScope oneSave(game.saves);
        // The receipt is recorded first. If anything fails after this, the next start must not
        // grant the order again.
        orders.granted.push_back(receipt.id);
        orders.unreported.push_back(receipt.id);
        releaseOrder(game, receipt.product);
        // A copy is needed, since after the rotation `paid` points to a different order. If the
        // list is A1, B, A2 and product A is paid for, it becomes A2, A1, B, and the next payment
        // for A finds A1.
        const Order order = *paid;
        // A payment is always for the last order of its product in the list. This order is paid for
        // now. It moves to the beginning of the list, so that the next payment is for another one.
        std::rotate(orders.list.begin(), paid, std::next(paid));
        cards = giveAll(game, order);
    }
    // Runs after the scope has closed, so that the receipt, the new order of the list and the
    // goods reach the disk together before the store is told.
    storeAndReport(game);
    return cards;
}

}  // namespace ravel
