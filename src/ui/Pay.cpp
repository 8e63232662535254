/*
 * Two ways of paying meet here. A price in gems or energy goes through `afford`, which checks it
 * and sends a player who is short to a shop or refill, and then `settle`, which grants, takes and
 * saves before it shows the result. An order for money goes through `buyProduct`, which records
 * it, asks the store and passes a paid receipt to `handOver`, where late payments arrive too. The
 * shared `PayDoors` holds the windows to open, the buyers that wait and the signals that make
 * screens update.
 */
#include "ui/Pay.h"

#include "model/Costs.h"
#include "model/Game.h"
#include "model/map/EnergySupply.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"
#include "ui/Veils.h"

namespace ravel {
namespace {

/// After this time, the player can go on without the answer. Stores and ads cover the game sooner.
constexpr Duration PATIENCE = ms(15'000);

/// Logs an error if the tapped object has no guard: a player who taps quickly could pay for
/// something that has just appeared under the finger.
void demandGuard(Game& game) {
    const Node* tapped = game.stage.touchedNode();
    if (tapped && tapped->tapGuard() != TapGuard::HastyPayment)
        game.log.error(tapped->describe() + " costs something and has no guard");
}

void charge(Game& game, const Price& price, const Callback& grant) {
    {
        const SaveScope oneSave(game.saves);
        grant();
        if (price.energy > 0) game.observer.dispatchEvent(ADD_ENERGY, -price.energy);
        // A price of 0 gems sends neither event nor analytics, unless `isToldIfFree` is set; then
        // both get 0.
        if (price.gems > 0 || price.isToldIfFree) {
            game.observer.dispatchEvent(ADD_GEM, -price.gems);
            game.analytics.removeGems(price.gems, price.itemType, price.itemId);
        }
        game.saves.save();
    }
    // Sent after the block, when `oneSave` has ended, so listeners find the purchase granted and
    // paid.
    game.shared<PayDoors>().settled.emit();
}

std::string_view textOf(Payment payment) {
    return payment == Payment::Waiting ? "fail_store_waiting" : "fail_store";
}

void tell(Game& game, std::string_view textKey) {
    game.stage.add<InfoMenu>(game, "", game.texts.getText(textKey));
}

/// Delivers an order that was paid for. `show` draws the cards, and returns false if the window
/// that would show them is gone.
void handOver(Game& game, const Receipt& receipt,
              const std::function<bool(const std::vector<CardRecord>&)>& show) {
    const auto cards = deliverOrder(game, receipt);
    // No result at all, unlike an empty list of cards, ends here without a signal or news.
    if (!cards) return;
    game.shared<PayDoors>().settled.emit();
    if (show(*cards)) return;
    game.shared<PayDoors>().paidLate.emit();
    game.orders.news.emit(game.texts.getText("purchase_arrived"));
}

// Entries whose retry was called or destroyed are dropped before counting, so nobody has to remove
// a buyer when a shop closes.
bool isWaiting(PayDoors& doors, Scope& buyer) {
    std::erase_if(doors.waiting, [](const PayDoors::Waiting& each) {
        const std::shared_ptr<Callback> tryAgain = each.tryAgain.lock();
        return !tryAgain || !*tryAgain;
    });
    return std::ranges::count(doors.waiting, buyer.life(), &PayDoors::Waiting::buyer) > 0;
}

Task endPatience(Game& game, Scope& waiting, Ref<Node> veil, std::string silence) {
    const auto isCovered = [&game, veil] { return game.stage.children().back() != veil; };
    // If something covers the veil after 15 seconds, the next look is after 30. `silence` is a
    // string of its own because this task outlives the call that started it.
    do {
        co_await PATIENCE;
    } while (isCovered());  // the store or the ad has a window of its own, and waits for the player
    veil->removeSelf();
    // Owned by the scope like the veil, so that it belongs to the same wait.
    waiting.own(game.stage.add<InfoMenu>(game, "", game.texts.getText(silence)));
}

}  // namespace

bool canPay(const Game& game, const Price& price) {
    return price.gems <= game.data.gems() && price.energy <= game.data.energy();
}

void pay(Game& game, Scope& buyer, const Quote& quote, const Deed& deed) {
    // `deed` is copied, because after a visit to the shop it runs when `pay` has long returned.
    afford(game, buyer, quote, [&game, deed](const Price& price) { settle(game, price, deed); });
}

void afford(Game& game, Scope& buyer, const Quote& quote,
            const std::function<void(const Price&)>& onRich) {
    auto& doors = game.shared<PayDoors>();
    if (buyer.isEnded() || isWaiting(doors, buyer)) return;
    const std::optional<Price> price = quote();
    if (!price) return;
    if (!price->isFree()) demandGuard(game);
    if (price->energy > game.data.energy()) game.energy.checkEnergy();
    if (canPay(game, *price)) return onRich(*price);

    // The buyer counts as waiting until this callback is empty or destroyed.
    const auto tryAgain = std::make_shared<Callback>(buyer.whileActive([&game, quote, onRich] {
        const std::optional<Price> now = quote();
        // There is one retry: a player who is still short gets no second shop, and the purchase
        // lapses.
        if (now && canPay(game, *now)) onRich(*now);
    }));
    // The list holds a weak pointer, and `onClosed` keeps the callback alive. A shop that drops
    // `onClosed` without calling it thus frees the buyer too.
    doors.waiting.push_back({buyer.life(), tryAgain});
    const auto onClosed = [tryAgain] {
        const Callback retry = std::move(*tryAgain);
        *tryAgain = nullptr;  // before `retry`, in which the buyer may start another purchase
        if (retry) retry();
    };
    // Gems come first. If both are lacking, just the gem shop opens. Without a lack of gems, the
    // failed `canPay` means that energy is lacking.
    const bool isShortOfGems = price->gems > game.data.gems();
    if (isShortOfGems && doors.openShop) {
        doors.openShop(game, onClosed);
    } else if (!isShortOfGems && doors.openRefill) {
        // With a START_LEVEL_ENERGY of 10, a price of 6 and 4 energy left, the refill offers 6:
        // enough for a battle, not just the missing 2.
        const int lacking =
            std::max(game.costs.START_LEVEL_ENERGY, price->energy) - game.data.energy();
        doors.openRefill(game, price->refill > 0 ? price->refill : lacking, onClosed);
    } else {
        onClosed();
    }
}

void settle(Game& game, const Price& price, const Deed& deed) {
    Deed::Show show;
    // `charge` runs the grant before it returns, so `show` is set by the time it is called, after
    // the save.
    charge(game, price, [&] { show = deed(game); });
    if (!show()) game.shared<PayDoors>().paidLate.emit();
}

bool payNow(Game& game, const Price& price, const Callback& grant) {
    if (!canPay(game, price)) return false;
    if (!price.isFree()) demandGuard(game);
    charge(game, price, grant);
    return true;
}

void buyProduct(Game& game, const Order& order, Scope& widget,
                const std::function<void(const std::vector<CardRecord>&)>& show) {
    demandGuard(game);
    if (isOnOrder(game, order)) return tell(game, textOf(Payment::Waiting));
    // The order is recorded before the store is asked. If that fails, no payment starts.
    if (!openOrder(game, order)) return tell(game, "fail_store_disk");
    const auto waiting = awaitAnswer(game, textOf(Payment::Waiting));
    // Bound to the game's scope, not to `widget`, so an answer is still handled after the window
    // has closed. `ifThere` covers the missing window.
    game.store.buy(game.scope, order.item,
                   [&game, waiting, product = order.item, show = ifThere(widget, show)](
                       Payment payment, const std::string& receipt) {
                       // Ends the wait first, so that the veil doesn't lie over the cards or the
                       // message.
                       waiting->end();
                       if (payment == Payment::Paid)
                           return handOver(game, {product, receipt}, show);
                       game.log.info("Not paid for: " + product);
                       // A payment that is still pending keeps its order, since it may be
                       // confirmed later; any other failure releases it.
                       if (payment == Payment::Waiting) {
                           holdOrder(game, product);
                       } else {
                           releaseOrder(game, product);
                       }
                       const bool isPlayersWish = payment == Payment::Stopped;
                       if (!isPlayersWish) tell(game, textOf(payment));
                   });
}

void awaitLatePayments(Game& game) {
    const auto deliver = [&game](const Receipt& receipt) {
        // Returning false makes `handOver` announce the purchase as news, as no window is there to
        // show the cards.
        handOver(game, receipt, [](const auto&) { return false; });
    };
    game.store.onLatePayment(game.scope, deliver);
    game.saves.replaced.connect(game.scope, [&game, deliver] {
        // The list is emptied before the loop, so receipts that a delivery adds to it can't
        // disturb the iteration.
        const auto receipts = std::move(game.orders.unclaimed);
        game.orders.unclaimed.clear();
        for (const Receipt& receipt : receipts) deliver(receipt);
    });
}

void greyWhileOrdered(Game& game, Scope& scope, const Ref<Node>& button,
                      std::function<Order()> order) {
    // `order` is asked anew each frame, so the button may change its product.
    scope.every(frames(1), [&game, button, order = std::move(order)] {
        button->saturation = isOnOrder(game, order()) ? 0 : 1;
    });
}

void closeOnceBought(Window& window, const std::string& product) {
    window.game.shared<PayDoors>().paidLate.connect(window.whileOpen, [&window, product] {
        // `paidLate` doesn't say what was bought, so the window looks for its own product.
        if (window.game.data.isBuyed(product)) window.close();
    });
}

std::shared_ptr<Scope> awaitAnswer(Game& game, std::string_view silence) {
    const auto waiting = std::make_shared<Scope>(game.scope);
    const Ref<Node> veil = waiting->own(getRect(game));
    veil->onBack([] {});
    waiting->start(endPatience(game, *waiting, veil, std::string(silence)));
    return waiting;
}

void openGemShop(Game& game, const Callback& onClosed) {
    const auto& open = game.shared<PayDoors>().openShop;
    if (open) {
        // The shop gets a callback it can call even if the caller passed none.
        open(game, onClosed ? onClosed : [] {});
    } else if (onClosed) {
        onClosed();
    }
}

}  // namespace ravel
