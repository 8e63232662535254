// What the player orders from the store. An order knows all that it brings, and is saved before the
// store is asked. It is never forgotten: a store may find a payment days after it has said that
// there is none, and more than one for the same product. The receipt of a payment is recorded in
// the same save as what it has brought, so each brings its goods once.
#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <variant>

#include "engine/Signal.h"
#include "model/shop/Offer.h"
#include "services/outside/Store.h"

namespace ravel {

class LoadSave;
struct CloudSale;
struct EventSale;
struct NoAdsOffer;
struct SetOffer;
struct TimedOffer;

/// What an order brings: a type for each part of the game that sells for money.
namespace goods {
/// Of the shop, where the product's own id says all.
struct ShopGoods {};
struct NoAds {
    int gems = 0;
};
/// Equipment for one's own hero.
struct Set {
    std::string hero, set;
};
/// He joins, perhaps with equipment.
struct Hero {
    std::string hero, offer;
};
struct Timed {
    Offer offer;
};
struct Cloud {
    Offer offer;
    std::string name, id;
};
struct Event {
    Offer offer;
    std::string name;
};
/// What only another version sells: the whole order as it is stored.
struct Foreign {
    std::shared_ptr<const nlohmann::json> stored;
};
}  // namespace goods

struct Order {
    std::string item;  ///< the product
    std::variant<goods::ShopGoods, goods::NoAds, goods::Set, goods::Hero, goods::Timed,
                 goods::Cloud, goods::Event, goods::Foreign>
        goods{};
    /// The levels at which its heroes join: those at which they were shown.
    std::map<std::string, int> levels{};
};

/// A product of the shop.
Order orderOf(const std::string& product);
Order orderOf(const NoAdsOffer& offer);
Order orderOf(const TimedOffer& offer);
Order orderOf(const CloudSale& sale);
Order orderOf(const EventSale& sale);
/// Equipment for that hero; if he isn't the player's yet, he joins with it.
Order orderOf(const Game& game, const std::string& hero, const SetOffer& offer);

struct Orders {
    /// Of several for one product, the last is what its next payment is for.
    std::vector<Order> list;
    /// The ids of receipts whose goods the player has.
    std::vector<std::string> granted;
    /// Those among them that the store hasn't been told of yet: what they brought isn't on the
    /// disk.
    std::vector<std::string> unreported;
    /// Payments for what was not ordered in this game, but perhaps in that of another slot.
    std::vector<Receipt> unclaimed;
    /// The server hasn't said whether it keeps an earlier game of this player's. That would take
    /// the place of this one at the next start, so such payments wait for it.
    bool isGameAwaited = false;
    /// What the player has to know of an order, wherever he is by then.
    Signal<const std::string&> news;
};
void addOrderSection(Orders& orders, LoadSave& saves);
/// For a record that is about to take the place of this game: what was ordered here may still be
/// paid for.
void keepOrders(Game& game, nlohmann::json& record);

/// Whether the same thing, or one that nobody needs twice, is on its way: the store hasn't said yet
/// whether it is paid for. After a day without a word it is for sale again.
bool isOnOrder(Game& game, const Order& wanted);

/// Stores the order, and answers whether it is on the disk; only then may the store be asked for
/// money.
bool openOrder(Game& game, const Order& order);
/// The store is still checking whether it is paid for.
void holdOrder(Game& game, const std::string& product);
/// The store has found no payment. It is for sale again.
void releaseOrder(Game& game, const std::string& product);
/// It is paid for: grants and records it in one save, tells the store once that is on the disk, and
/// answers the cards in it. Nothing if this payment has brought its goods before. Nor if this
/// version can't grant them, or if there is no order and the product alone doesn't tell what was in
/// it: the store tells of it again at the next start.
std::optional<std::vector<CardRecord>> deliverOrder(Game& game, const Receipt& receipt);

}  // namespace ravel
