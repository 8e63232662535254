// Payments on all screens. If the player has too few gems or too little energy, the gem shop or the
// energy refill opens; after it has closed, the purchase is tried again.
#pragma once

#include <string>

#include "engine/Signal.h"
#include "model/shop/Orders.h"
#include "ui/Deed.h"

namespace ravel {

class Game;
class Window;

struct Price {
    int gems = 0;
    int energy = 0;
    /// How much energy the refill should offer; 0: as much as the player lacks for a battle.
    int refill = 0;
    /// Describes the purchase for the analytics, see `DataSender::removeGems`.
    std::string_view itemType{};  ///< one of the constants `type_...`
    std::string itemId{};
    /// If true, a price of 0 gems is reported like any other payment.
    bool isToldIfFree = false;

    bool isFree() const { return gems <= 0 && energy <= 0; }
};

/// Returns the current price, or nothing if the purchase is no longer necessary. Called at the tap,
/// and again after the shop has closed.
class Quote {
public:
    Quote(Price price) : ask_([price = std::move(price)] { return price; }) {}
    Quote(std::function<std::optional<Price>()> ask) : ask_(std::move(ask)) {}

    std::optional<Price> operator()() const { return ask_(); }

private:
    std::function<std::optional<Price>()> ask_;
};

/// The windows in which the player gets more gems or energy. They are registered in
/// `game.shared<PayDoors>()` by the code that creates them. If one is missing, payments continue as
/// if the player had closed it at once.
struct PayDoors {
    /// Opens the gem shop in front of everything else. Calls `onClosed` when the player has closed
    /// it.
    std::function<void(Game& game, const Callback& onClosed)> openShop;
    /// Opens a window that sells `amount` energy.
    std::function<void(Game& game, int amount, const Callback& onClosed)> openRefill;

    /// Sent after every payment.
    Signal<> settled;
    /// Sent if a purchase was granted after the window that sold it had closed. All windows that
    /// show what was bought then have to update.
    Signal<> paidLate;

    /// A buyer that is waiting for the shop or refill to close. It can't start another purchase
    /// meanwhile; other buyers can, even in the shop itself.
    struct Waiting {
        Handle buyer;                      ///< `life()` of the buyer's scope
        std::weak_ptr<Callback> tryAgain;  ///< empty or destroyed once it was called
    };
    std::vector<Waiting> waiting;
};

bool canPay(const Game& game, const Price& price);

/// Grants the purchase and takes the price in a single save, then shows the result. Nothing is
/// bought if `buyer` has ended or is already waiting for the shop. A window that sells one thing
/// should therefore pass its `whileOpen` and close afterwards, so that a second tap can't pay
/// again.
void pay(Game& game, Scope& buyer, const Quote& quote, const Deed& deed);

/// Checks the price and opens the shop like `pay`, but takes nothing. For purchases that need
/// another step before the player pays, such as the confirmation of a server.
void afford(Game& game, Scope& buyer, const Quote& quote,
            const std::function<void(const Price&)>& onRich);

/// Grants the purchase, takes the price, saves both at once and then shows the result, without any
/// checks. Also for rewards that were paid in another way, for example with an ad.
void settle(Game& game, const Price& price, const Deed& deed);

/// Pays at once, or returns false if the player can't; never opens the shop. `grant` may capture
/// anything, because it is called immediately.
bool payNow(Game& game, const Price& price, const Callback& grant);

/// Orders a product for money, unless it is already on order. Until the store answers, touches are
/// blocked as `awaitAnswer` describes. If the payment fails, a message tells the player. The
/// product is granted as soon as the payment is known. `show` then gets its cards, unless the
/// payment was late or `widget` no longer exists.
void buyProduct(Game& game, const Order& order, Scope& widget,
                const std::function<void(const std::vector<CardRecord>&)>& show);

/// From now on, also grants products whose payments the store confirms late.
void awaitLatePayments(Game& game);

/// Makes the button grey while the product is on order. A tap on it then explains this.
void greyWhileOrdered(Game& game, Scope& scope, const Ref<Node>& button,
                      std::function<Order()> order);

/// For windows that sell a product only once: closes the window if a late payment for it arrives.
void closeOnceBought(Window& window, const std::string& product);

/// Dims the screen and blocks all touches and the back key while the game waits for an external
/// answer. End the returned scope when the answer arrives. After 15 seconds, the text `silence` is
/// shown and the player can continue, unless a window is open in front; a later answer is still
/// accepted.
std::shared_ptr<Scope> awaitAnswer(Game& game, std::string_view silence);

/// Opens the gem shop, for taps on a gem counter.
void openGemShop(Game& game, const Callback& onClosed = {});

}  // namespace ravel
