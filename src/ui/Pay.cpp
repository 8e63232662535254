#include "ui/Pay.h"

#include "model/Game.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

void buy(Game& game, const Price& price, const Callback& grant) {
    const SaveScope oneSave(game.saves);
    grant();
    if (price.energy > 0) game.observer.dispatchEvent(ADD_ENERGY, -price.energy);
    if (price.gems > 0) {
        game.observer.dispatchEvent(ADD_GEM, -price.gems);
        game.analytics.removeGems(price.gems, price.itemType, price.itemId);
    }
    game.saves.save();
}

std::string_view textOf(Payment payment) {
    switch (payment) {
        case Payment::Stopped: return "fail_store_stopped";
        case Payment::Waiting: return "fail_store_waiting";
        default: return "fail_store";
    }
}

}  // namespace

bool canPay(const Game& game, const Price& price) {
    return price.gems <= game.data.gems() && price.energy <= game.data.energy();
}

void pay(Game& game, Scope& buyer, const Price& price, const Callback& grant) {
    afford(game, buyer, price, [&game, price, grant] { buy(game, price, grant); });
}

void afford(Game& game, Scope& buyer, const Price& price, const Callback& onRich) {
    auto& doors = game.shared<PayDoors>();
    const std::shared_ptr<Callback> other = doors.waiting.lock();
    if (buyer.isEnded() || (other && *other)) return;
    if (canPay(game, price)) return onRich();

    const auto lookAgain = std::make_shared<Callback>(buyer.guard([&game, price, onRich] {
        if (canPay(game, price)) onRich();
    }));
    doors.waiting = lookAgain;
    const auto onClosed = [lookAgain] {
        if (const Callback look = std::exchange(*lookAgain, nullptr)) look();
    };
    if (price.gems > game.data.gems()) {
        doors.openShop ? doors.openShop(game, onClosed) : onClosed();
    } else {
        doors.openRefill ? doors.openRefill(game, price.energy, onClosed) : onClosed();
    }
}

bool payNow(Game& game, const Price& price, const Callback& grant) {
    if (!canPay(game, price)) return false;
    buy(game, price, grant);
    return true;
}

void buyProduct(Game& game, const std::string& product, const Callback& grant) {
    const auto waiting = std::make_shared<Scope>(game.scope);
    waiting->own(game.stage.add<TouchArea>())->swallowTouches();
    game.stage.onBack(*waiting, [] {});
    game.store.buy(game.scope, product, [&game, waiting, product, grant](Payment payment) {
        waiting->end();
        if (payment != Payment::Paid) {
            game.stage.add<InfoMenu>(game, "", game.texts.getText(textOf(payment)));
            return;
        }
        const SaveScope oneSave(game.saves);
        game.data.updatePayTypeByItem(product);
        grant();
        game.saves.save();
    });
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
