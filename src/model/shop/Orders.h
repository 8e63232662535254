// The player's orders for products that cost money. An order is saved with its contents before the
// store is asked, and never deleted, since a store may report a payment days later, or several for
// one product. The receipt is recorded in the same save as the goods, so each payment brings them
// once.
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

/// What an order contains. Each part of the game that sells something for money has its own type.
namespace goods {
/// A product of the shop. Its id alone tells what it contains.
struct ShopGoods {};
struct NoAds {
    int gems = 0;
};
/// Equipment for a hero whom the player owns.
struct Set {
    std::string hero, set;
};
/// A hero who joins the player, perhaps with equipment.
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
/// Something that only another version of the game sells. `stored` is the whole order as it was
/// saved.
struct Foreign {
    std::shared_ptr<const nlohmann::json> stored;
};
}  // namespace goods

struct Order {
    std::string item;  ///< the product's id
    std::variant<goods::ShopGoods, goods::NoAds, goods::Set, goods::Hero, goods::Timed,
                 goods::Cloud, goods::Event, goods::Foreign>
        goods{};
    /// The levels at which the heroes of the order join the player. He was shown these levels.
    std::map<std::string, int> levels{};
};

/// Returns an order for a product of the shop.
Order orderOf(const std::string& product);
Order orderOf(const NoAdsOffer& offer);
Order orderOf(const TimedOffer& offer);
Order orderOf(const CloudSale& sale);
Order orderOf(const EventSale& sale);
/// Returns an order for a hero's equipment. If the player doesn't own this hero yet, he joins with
/// it.
Order orderOf(const Game& game, const std::string& hero, const SetOffer& offer);

struct Orders {
    /// If there are several orders for one product, its next payment is for the last one.
    std::vector<Order> list;
    /// The ids of the receipts whose goods the player has.
    std::vector<std::string> granted;
    /// Those of the granted receipts that the store doesn't know about yet, because their goods
    /// aren't on the disk.
    std::vector<std::string> unreported;
    /// Payments for which this game has no order. The game in another slot may have one.
    std::vector<Receipt> unclaimed;
    /// True if the server hasn't said yet whether it has an earlier game of this player. At the
    /// next start that would replace this game, so payments without an order must wait.
    bool isGameAwaited = false;
    /// Sends messages about orders, which the player must see on any screen.
    Signal<const std::string&> news;
};
void addOrderSection(Orders& orders, LoadSave& saves);
/// Copies the orders into a record that is about to replace this game, since they may still be paid
/// for.
void keepOrders(Game& game, nlohmann::json& record);

/// True if the store is still checking a payment for the same product, or for the same hero or set.
/// After a day without an answer the player can buy it again.
bool isOnOrder(Game& game, const Order& wanted);

/// Stores the order, and returns true if it is on the disk. Only then may the store be asked for
/// money.
bool openOrder(Game& game, const Order& order);
/// To be called while the store is still checking the payment.
void holdOrder(Game& game, const std::string& product);
/// To be called when the store has found no payment. The player can then buy the product again.
void releaseOrder(Game& game, const std::string& product);
/// To be called when an order is paid for. Grants and records it in one save, tells the store when
/// that is on the disk, and returns the cards. Returns nothing if this payment was granted before.
/// It also returns nothing if this version can't grant the goods, or if nobody knows them without
/// an order; the store then reports the payment again at the next start.
std::optional<std::vector<CardRecord>> deliverOrder(Game& game, const Receipt& receipt);

}  // namespace ravel
