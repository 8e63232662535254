#include "ui/Pay.h"

#include "model/Game.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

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

}  // namespace

bool canPay(const Game& game, const Price& price) {
    return price.gems <= game.data.gems() && price.energy <= game.data.energy();
}

void pay(Game& game, Scope& buyer, const Price& price, const Callback& grant) {
    auto& doors = game.shared<PayDoors>();
    const std::shared_ptr<Callback> other = doors.waiting.lock();
    if (buyer.isEnded() || (other && *other)) return;
    if (canPay(game, price)) return buy(game, price, grant);

    const auto lookAgain = std::make_shared<Callback>(buyer.guard([&game, price, grant] {
        if (canPay(game, price)) buy(game, price, grant);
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

void openGemShop(Game& game, const Callback& onClosed) {
    const auto& open = game.shared<PayDoors>().openShop;
    if (open) {
        open(game, onClosed ? onClosed : [] {});
    } else if (onClosed) {
        onClosed();
    }
}

}  // namespace ravel
