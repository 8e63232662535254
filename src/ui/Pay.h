// How the player pays, on every screen. Enough gems or energy: the purchase goes through. Else the
// shop, or the refill of energy, opens, and when it has closed there is a second look.
#pragma once

#include <functional>
#include <string>

#include "engine/Handle.h"

namespace ravel {

class Game;
class Scope;

struct Price {
    int gems = 0;
    int energy = 0;
    /// What the gems are spent on, for `DataSender::removeGems`.
    std::string_view itemType{};  ///< one of its `type_...`
    std::string itemId{};
};

/// The windows where the player gets more. Whoever builds one registers it: in
/// `game.shared<PayDoors>()`. While there is none, it is as if the player had closed it at once.
struct PayDoors {
    /// Opens it above all else, and calls `onClosed` when the player has closed it.
    std::function<void(Game& game, const Callback& onClosed)> openShop;
    /// The player needs `energy` in all for what comes next.
    std::function<void(Game& game, int energy, const Callback& onClosed)> openRefill;

    /// The purchase that waits for one of them; over when it was called or let go.
    std::weak_ptr<Callback> waiting;
};

bool canPay(const Game& game, const Price& price);

/// `grant` gives what is paid for; the price is taken right after it, and one save holds both.
/// It runs once or not at all: nothing is bought once `buyer` has ended, nor while another purchase
/// waits for the shop. So a window that sells one thing passes its `whileOpen` and closes in
/// `grant`; then no second tap pays again.
void pay(Game& game, Scope& buyer, const Price& price, const Callback& grant);

/// The same way to the shop and back, but nothing is taken: for what a server has to agree to
/// before it is paid for.
void afford(Game& game, Scope& buyer, const Price& price, const Callback& onRich);

/// The same for the shop itself, where there is nowhere else to go: at once, or false.
bool payNow(Game& game, const Price& price, const Callback& grant);

/// Sells a product for money. Once the store says that it is paid for, `grant` gives what it
/// contains, even if whoever asked has gone meanwhile; the purchase is recorded in the same save.
/// Until then nothing can be touched; whoever has not paid is told why.
void buyProduct(Game& game, const std::string& product, const Callback& grant);

/// For a tap on a counter of gems.
void openGemShop(Game& game, const Callback& onClosed = {});

}  // namespace ravel
