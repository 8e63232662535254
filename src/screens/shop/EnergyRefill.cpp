/*
 * Opens a window in which the player gets energy for gems or for watching an ad. The cost in gems
 * is worked out once and bound to `priceOf`, which can still withdraw the offer when it is asked.
 * Both ways to pay end in the same event, ADD_ENERGY, and differ in what they report to the
 * analytics.
 */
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

/// Returns nothing if all energy has come back meanwhile: the player would pay for nothing.
std::optional<Price> priceOf(Game& game, int gems) {
    if (game.data.energy() >= GameData::MAX_ENERGY) return std::nullopt;
    return Price{.gems = gems,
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
    // A part of the price of a full refill, rounded down. It multiplies before it divides, or a
    // small amount would cost nothing: if 20 energy cost 50 gems, 5 would cost 250 / 20 = 12,
    // while 5 / 20 is already 0.
    const int gems = amount * game.costs.RESET_ENERGY_GEMS_COUNT / GameData::MAX_ENERGY;
    // An ad can pay for no more energy than the start of a level takes. Larger amounts are sold
    // for gems alone.
    const Toll toll{.titleKey = "rechargeText",
                    .textKey = "rechargeText2",
                    .price = TollPrice(priceOf, gems),
                    .placement = "Rew_BuyEnergy",
                    .isGemsOnly = amount > game.costs.START_LEVEL_ENERGY,
                    .goodsHeight = 90,
                    .backdrop = 200,
                    .isExitSilent = true};
    const auto window = game.stage.add<ForCrystalsMenu>(game, toll, Grant(refill, amount),
                                                        Grant(refillByFilm, amount));
    const auto goods = window->body->addAt<Group>({0, 12});
    goods->addAt<Image>({-44, 0}, game.pictures.get("energy"), 1.3F);
    goods->addAt<Text>({-4, 0}, "X " + std::to_string(amount),
                       game.texts.brown(44, Face::Counter).aligned(Align::Left));
    // Without its scope, the counter keeps showing the energy from before the purchase.
    window->counters->addAt<EnergyCounter>(Counter::ENERGY_PLACE, game)->scope.end();
    window->closed.connect(onClosed);
}

}  // namespace ravel
