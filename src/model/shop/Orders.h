// What the player orders from the store. An order knows all that it brings. It lives, and is saved,
// from before the store is asked until what it brings is granted: that may take days, and happens
// once. Meanwhile nobody sells the same thing again.
#pragma once

#include <map>
#include <variant>

#include "engine/Signal.h"
#include "model/shop/Offer.h"

namespace ravel {

class LoadSave;
struct CloudSale;
struct EventSale;
struct NoAdsOffer;
struct SetOffer;
struct TimedOffer;

/// What an order brings: a type for each of those who sell for money.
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
/// What only another version sells, as it is stored.
struct Foreign {
    std::string kind;
    std::map<std::string, std::vector<std::string>> contents;
};
}  // namespace goods

struct Order {
    std::string item;  ///< the product
    std::variant<goods::ShopGoods, goods::NoAds, goods::Set, goods::Hero, goods::Timed,
                 goods::Cloud, goods::Event, goods::Foreign>
        goods{};
};

/// A product of the shop.
Order orderOf(const std::string& product);
Order orderOf(const NoAdsOffer& offer);
Order orderOf(const TimedOffer& offer);
Order orderOf(const CloudSale& sale);
Order orderOf(const EventSale& sale);
/// Equipment for that hero; if he isn't the player's yet, he joins with it.
Order orderOf(const Game& game, const std::string& hero, const SetOffer& offer);

struct OpenOrders {
    std::vector<Order> list;
    /// Products that were granted while the store still keeps their payments.
    std::vector<std::string> granted;
    /// What the player has to know of an order, wherever he is by then.
    Signal<const std::string&> news;
};
void addOrderSection(OpenOrders& orders, LoadSave& saves);

/// Whether the same thing, or one that nobody needs twice, is on its way: the store hasn't said yet
/// whether it is paid for. After a day without a word it is for sale again.
bool isOnOrder(Game& game, const Order& wanted);

/// Answers whether it is on the disk; only then may the store be asked for money.
bool openOrder(Game& game, const Order& order);
/// It won't be paid for. If that isn't certain, one of its kind stays open: a store that fails may
/// still find the payment later.
void cancelOrder(Game& game, const std::string& product, bool isCertain);
/// The store is still checking whether it is paid for.
void holdOrder(Game& game, const std::string& product);
/// It is paid for: grants and records it in one save, tells the store once that is on the disk, and
/// answers the cards in it. Nothing if nobody has ordered it, or if this version can't grant it: it
/// stays open then, and the store tells of it again at the next start.
std::optional<std::vector<CardRecord>> deliverOrder(Game& game, const std::string& product);
/// The store may forget the payments for what is on the disk. False if that can't be written.
bool reportGranted(Game& game);

}  // namespace ravel
