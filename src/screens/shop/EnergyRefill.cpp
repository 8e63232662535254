#include "screens/shop/EnergyRefill.h"

#include "model/Costs.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "ui/EnergyCounter.h"
#include "ui/ForCrystalsMenu.h"

namespace ravel {
namespace {

/// Some of it, or all, may have come back by itself since the window opened.
int roomFor(const Game& game, int amount) {
    return std::clamp(GameData::MAX_ENERGY - game.data.energy(), 0, amount);
}

std::optional<Price> priceOf(Game& game, int amount) {
    const int sold = roomFor(game, amount);
    if (sold == 0) return std::nullopt;
    return Price{.gems = sold * game.costs.RESET_ENERGY_GEMS_COUNT / GameData::MAX_ENERGY,
                 .itemType = DataSender::type_wait,
                 .itemId = "buy_energy",
                 .isToldIfFree = true};
}

void refill(Game& game, int amount) {
    game.observer.dispatchEvent(ADD_ENERGY, amount);
    game.analytics.send(DataSender::BUY_ENERGY);
}

void refillByFilm(Game& game, int amount) {
    game.observer.dispatchEvent(ADD_ENERGY, amount);
    game.analytics.send(DataSender::BUY_ENERGY_ADS);
}

}  // namespace

void openEnergyRefill(Game& game, int amount, const Callback& onClosed) {
    const Toll toll{.titleKey = "rechargeText",
                    .textKey = "rechargeText2",
                    .price = TollPrice(priceOf, amount),
                    .placement = "Rew_BuyEnergy",
                    .isGemsOnly = amount > game.costs.START_LEVEL_ENERGY,
                    .goodsHeight = 90,
                    .backdrop = 200,
                    .isExitSilent = true};
    const auto window = game.stage.add<ForCrystalsMenu>(game, toll, Grant(refill, amount),
                                                        Grant(refillByFilm, amount));
    const auto goods = window->body->addAt<Group>({0, 12});
    goods->addAt<Image>({-44, 0}, game.pictures.get("energy"), 1.3F);
    const auto sold =
        goods->addAt<Text>({-4, 0}, "", game.texts.brown(44, Face::Counter).aligned(Align::Left));
    const auto show = [&game, sold, amount](int) {
        if (const int room = roomFor(game, amount); room > 0)
            sold->setText("X " + std::to_string(room));
    };
    show(0);
    game.observer.addEventListener(window->whileOpen, ADD_ENERGY, show);
    window->counters->addAt<EnergyCounter>(Counter::ENERGY_PLACE, game);
    window->closed.connect(onClosed);
}

}  // namespace ravel
