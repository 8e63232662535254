// What the player orders from the store. An order knows all that it brings and is saved until the
// store has said whether it is paid for, so it is granted even if that takes days, and only once.
#pragma once

#include <map>
#include <string>

#include "engine/Signal.h"
#include "model/cards/Card.h"

namespace ravel {

class Game;
class LoadSave;
struct CloudSale;
struct EventSale;
struct NoAdsOffer;
struct TimedOffer;

struct Order {
    std::string item{};  ///< the product
    std::string kind{};  ///< who hands it out: a name that Orders.cpp knows
    std::map<std::string, std::vector<std::string>> contents{};  ///< as that one understands them

    bool operator==(const Order&) const = default;
};

/// A product of the shop.
Order orderOf(const std::string& product);
Order orderOf(const NoAdsOffer& offer);
Order orderOf(const TimedOffer& offer);
Order orderOf(const CloudSale& sale);
Order orderOf(const EventSale& sale);
/// Equipment for one's own hero.
Order orderSet(const std::string& product, const std::string& hero, const std::string& set);
/// He joins, perhaps with equipment.
Order orderHero(const std::string& product, const std::string& hero, const std::string& offer);

struct OpenOrders {
    std::vector<Order> list;
    /// One was paid for only after the player had gone on: what sells it has to look again.
    Signal<> arrived;
};
void addOrderSection(OpenOrders& orders, LoadSave& saves);

/// Saves it; the store is asked next.
void openOrder(Game& game, const Order& order);
/// It won't be paid for. If that isn't certain, one of its kind stays open: a store that fails may
/// still find the payment later.
void cancelOrder(Game& game, const Order& order, bool isCertain);
/// The store is still checking whether it is paid for.
void holdOrder(Game& game, const Order& order);
/// Until that is known, or a day has passed, nobody should pay for the same product again.
bool isBeingChecked(const Game& game, const std::string& product);
/// It is paid for: grants and records it in one save, and answers the cards in it. Nothing, if it
/// is no longer open.
std::vector<CardRecord> deliverOrder(Game& game, const Order& order);

/// From now on, what the store says is paid for long after it was ordered arrives as well.
void awaitLatePayments(Game& game);

}  // namespace ravel
