// How the player pays, on every screen. Enough gems or energy: the purchase goes through. Else the
// shop, or the refill of energy, opens, and when it has closed there is a second look.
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
    /// What the refill offers a player who is short of energy; 0: what he lacks for a battle.
    int refill = 0;
    /// What the gems are spent on, for `DataSender::removeGems`.
    std::string_view itemType{};  ///< one of its `type_...`
    std::string itemId{};
    /// Paying 0 gems is told like any other payment.
    bool isToldIfFree = false;

    bool isFree() const { return gems <= 0 && energy <= 0; }
};

/// Asked when the finger lifts, and again after the shop. Nothing: it has become needless.
class Quote {
public:
    Quote(Price price) : ask_([price = std::move(price)] { return price; }) {}
    Quote(std::function<std::optional<Price>()> ask) : ask_(std::move(ask)) {}

    std::optional<Price> operator()() const { return ask_(); }

private:
    std::function<std::optional<Price>()> ask_;
};

/// The windows where the player gets more. The code that builds them registers them here, in
/// `game.shared<PayDoors>()`. While one is missing, it is as if the player had closed it at once.
struct PayDoors {
    /// Opens it above all else, and calls `onClosed` when the player has closed it.
    std::function<void(Game& game, const Callback& onClosed)> openShop;
    /// `amount` energy is for sale there.
    std::function<void(Game& game, int amount, const Callback& onClosed)> openRefill;

    /// Something was paid for.
    Signal<> settled;
    /// What was paid for came after the window that had asked for it was gone: all others that show
    /// such things have to look again.
    Signal<> missed;

    /// A buyer that waits for one of them to close. It buys nothing else meanwhile; others may, in
    /// that very window.
    struct Waiting {
        Handle buyer;                      ///< the life of its scope
        std::weak_ptr<Callback> tryAgain;  ///< stale once it was called or destroyed
    };
    std::vector<Waiting> waiting;
};

bool canPay(const Game& game, const Price& price);

/// Gives what is paid for and takes the price, in one save, and shows it then. Once or not at all:
/// nothing is bought once `buyer` has ended, nor while it waits for the shop. So a window that
/// sells one thing passes its `whileOpen` and closes afterwards; then no second tap pays again.
void pay(Game& game, Scope& buyer, const Quote& quote, const Deed& deed);

/// The same way to the shop and back, but nothing is taken: for what a server has to agree to
/// before it is paid for.
void afford(Game& game, Scope& buyer, const Quote& quote,
            const std::function<void(const Price&)>& onRich);

/// Without asking: gives what was paid for, be it in another way, takes the price, saves both at
/// once and shows it then.
void settle(Game& game, const Price& price, const Deed& deed);

/// At once, or false: for the shop itself, where there is nowhere else to go. There is no wait in
/// which a window could go, so the grant may be any function.
bool payNow(Game& game, const Price& price, const Callback& grant);

/// Orders a product for money, unless the same is on its way. Until the store has answered nothing
/// can be touched; whoever has not paid is told why. What is paid for is granted whenever that is
/// known, and `show` gets the cards in it if `widget` is still there.
void buyProduct(Game& game, const Order& order, Scope& widget,
                const std::function<void(const std::vector<CardRecord>&)>& show);

/// From now on, what the store says is paid for long after it was ordered arrives as well.
void awaitLatePayments(Game& game);

/// While the same is on its way, a button that orders it is grey, and a tap says why.
void greyWhileOrdered(Game& game, Scope& scope, const Ref<Node>& button,
                      std::function<Order()> order);

/// Closes a window that sells a product once, when its payment has come after another answer.
void closeOnceBought(Window& window, const std::string& product);

/// While an answer from outside is awaited, the screen is dimmed, or the button would look dead.
/// Nothing can be touched, nor left with the back key, until the scope that it answers has ended.
/// When the answer seems lost, the player reads the text `silence` instead and can go on. It is
/// still heard then.
std::shared_ptr<Scope> awaitAnswer(Game& game, std::string_view silence);

/// For a tap on a counter of gems.
void openGemShop(Game& game, const Callback& onClosed = {});

}  // namespace ravel
