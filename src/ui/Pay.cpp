#include "ui/Pay.h"

#include "model/Game.h"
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

/// Longer than any store or film takes to cover the game with something of its own.
constexpr Duration PATIENCE = ms(15'000);

void charge(Game& game, const Price& price, const Callback& grant) {
    {
        const SaveScope oneSave(game.saves);
        grant();
        if (price.energy > 0) game.observer.dispatchEvent(ADD_ENERGY, -price.energy);
        if (price.gems > 0) {
            game.observer.dispatchEvent(ADD_GEM, -price.gems);
            game.analytics.removeGems(price.gems, price.itemType, price.itemId);
        }
        game.saves.save();
    }
    game.shared<PayDoors>().settled.emit();
}

std::string_view textOf(Payment payment) {
    switch (payment) {
        case Payment::Stopped: return "fail_store_stopped";
        case Payment::Waiting: return "fail_store_waiting";
        default: return "fail_store";
    }
}

void tellOf(Game& game, Payment payment) {
    game.stage.add<InfoMenu>(game, "", game.texts.getText(textOf(payment)));
}

bool isWaiting(PayDoors& doors, const Scope& buyer) {
    std::erase_if(doors.waiting, [](const auto& each) {
        const std::shared_ptr<Callback> look = each.second.lock();
        return !look || !*look;
    });
    return doors.waiting.contains(&buyer);
}

}  // namespace

bool canPay(const Game& game, const Price& price) {
    return price.gems <= game.data.gems() && price.energy <= game.data.energy();
}

void pay(Game& game, Scope& buyer, const Quote& quote, const Deed& deed) {
    afford(game, buyer, quote, [&game, deed](const Price& price) { settle(game, price, deed); });
}

void afford(Game& game, Scope& buyer, const Quote& quote,
            const std::function<void(const Price&)>& onRich) {
    auto& doors = game.shared<PayDoors>();
    if (buyer.isEnded() || isWaiting(doors, buyer)) return;
    const std::optional<Price> price = quote();
    if (!price) return;
    if (canPay(game, *price)) return onRich(*price);

    const auto lookAgain = std::make_shared<Callback>(buyer.guard([&game, quote, onRich] {
        const std::optional<Price> now = quote();
        if (now && canPay(game, *now)) onRich(*now);
    }));
    doors.waiting[&buyer] = lookAgain;
    const auto onClosed = [lookAgain] {
        if (const Callback look = std::exchange(*lookAgain, nullptr)) look();
    };
    if (price->gems > game.data.gems()) {
        doors.openShop ? doors.openShop(game, onClosed) : onClosed();
    } else {
        doors.openRefill ? doors.openRefill(game, price->energy, onClosed) : onClosed();
    }
}

void settle(Game& game, const Price& price, const Deed& deed) {
    Callback show;
    charge(game, price, [&] { show = deed(game); });
    if (show) show();
}

bool payNow(Game& game, const Price& price, const Callback& grant) {
    if (!canPay(game, price)) return false;
    charge(game, price, grant);
    return true;
}

void buyProduct(Game& game, const Order& order, Scope& widget,
                const std::function<void(const std::vector<CardRecord>&)>& show) {
    if (isBeingChecked(game, order.item)) return tellOf(game, Payment::Waiting);
    const auto waiting = awaitAnswer(game, textOf(Payment::Waiting));
    openOrder(game, order);
    const std::function<void(const std::vector<CardRecord>&)> showLater = widget.guard(show);
    game.store.buy(game.scope, order.item, [&game, waiting, order, showLater](Payment payment) {
        waiting->end();
        if (payment == Payment::Paid) {
            const std::vector<CardRecord> cards = deliverOrder(game, order);
            game.shared<PayDoors>().settled.emit();
            return showLater(cards);
        }
        payment == Payment::Waiting ? holdOrder(game, order)
                                    : cancelOrder(game, order, payment == Payment::Stopped);
        tellOf(game, payment);
    });
}

std::shared_ptr<Scope> awaitAnswer(Game& game, std::string_view silence) {
    const auto waiting = std::make_shared<Scope>(game.scope);
    const Ref<Node> veil = waiting->own(getRect(game));
    veil->onBack([] {});
    waiting->after(PATIENCE, [&game, &scope = *waiting, veil, silence = std::string(silence)] {
        veil->removeSelf();
        scope.own(game.stage.add<InfoMenu>(game, "", game.texts.getText(silence)));
    });
    return waiting;
}

void openGemShop(Game& game, const Callback& onClosed) {
    const auto& open = game.shared<PayDoors>().openShop;
    if (open) {
        open(game, onClosed ? onClosed : [] {});
    } else if (onClosed) {
        onClosed();
    }
}

}  // namespace ravel
