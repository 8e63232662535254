// The player's orders for products that cost money. An order is saved with its contents before the
// store is asked. It is never deleted, since a store may report a payment days later, or report
// several payments for one product. The receipt of a payment is saved together with the goods, so
// each payment brings them only once.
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
/// A product of the shop. Its id is enough to know what it contains.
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
/// Something that only another version of the game sells. `stored` is the whole order as that
/// version has saved it.
struct Foreign {
    std::shared_ptr<const nlohmann::json> stored;
};
}  // namespace goods

struct Order {
    std::string item;  ///< the product's id
    std::variant<goods::ShopGoods, goods::NoAds, goods::Set, goods::Hero, goods::Timed,
                 goods::Cloud, goods::Event, goods::Foreign>
        goods{};
    /// The levels at which the heroes of the order join the player. These are the levels that he
    /// was shown when he ordered.
    std::map<std::string, int> levels{};
};

/// Returns an order for a product of the shop.
Order orderOf(const std::string& product);
Order orderOf(const NoAdsOffer& offer);
Order orderOf(const TimedOffer& offer);
Order orderOf(const CloudSale& sale);
Order orderOf(const EventSale& sale);
/// Returns an order for a hero's equipment. If the player doesn't own the hero yet, the hero joins
/// him with this equipment.
Order orderOf(const Game& game, const std::string& hero, const SetOffer& offer);

struct Orders {
    explicit Orders(LoadSave& saves);

    /// The orders. If there are several for one product, its next payment is for the last of them.
    std::vector<Order> list;
    /// The ids of the receipts whose goods the player has got.
    std::vector<std::string> granted;
    /// The granted receipts that the store hasn't been told about yet. It is told when the goods
    /// are saved on the disk.
    std::vector<std::string> unreported;
    /// Payments for which this game has no order. A game in another save slot may have one.
    std::vector<Receipt> unclaimed;
    /// True if the server hasn't said yet whether it has an earlier game of this player. That game
    /// would replace this one at the next start, so payments without an order must wait.
    bool isGameAwaited = false;
    /// Sent with a message about an order. The player must see this message on any screen.
    Signal<const std::string&> news;
};
/// Copies the orders into `record`, which is about to replace this game, since these orders may
/// still be paid for.
void keepOrders(Game& game, nlohmann::json& record);

/// The name under which the product was last ordered, for a store that has no names of its own.
std::string nameOfOrdered(Game& game, const std::string& product);

/// True if the store is still checking a payment for the same product, hero or set. If there is no
/// answer for a day, the player can buy it again.
bool isOnOrder(Game& game, const Order& wanted);

/// Stores the order. Returns true if it is saved on the disk; only then may the store ask the
/// player for money.
bool openOrder(Game& game, const Order& order);
/// Remembers that the store is still checking the payment; see `isOnOrder`.
void holdOrder(Game& game, const std::string& product);
/// To be called when the store has found no payment. Then the player can buy the product again.
void releaseOrder(Game& game, const std::string& product);
/// To be called when an order is paid for. Grants the goods and records the receipt in one save,
/// tells the store about it, and returns the cards. Returns nothing if this payment was granted
/// before. It also returns nothing if the goods can't be granted, because this version doesn't have
/// them or because there is no order that tells what they are. The store then reports the payment
/// again at the next start.
std::optional<std::vector<CardRecord>> deliverOrder(Game& game, const Receipt& receipt);

}  // namespace ravel
