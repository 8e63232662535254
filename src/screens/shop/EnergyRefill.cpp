#include "screens/shop/EnergyRefill.h"

#include "model/Costs.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "ui/Counter.h"
#include "ui/ForCrystalsMenu.h"

namespace ravel {
namespace {

int missingEnergy(const Game& game, int energy) { return std::max(energy - game.data.energy(), 0); }

void refill(Game& game, int energy) {
    game.observer.dispatchEvent(ADD_ENERGY, missingEnergy(game, energy));
    game.analytics.send(DataSender::BUY_ENERGY);
}

/// As much as was promised for the film, whatever has come back meanwhile.
void refillByFilm(Game& game, int amount) {
    game.observer.dispatchEvent(ADD_ENERGY, amount);
    game.analytics.send(DataSender::BUY_ENERGY_ADS);
}

}  // namespace

void openEnergyRefill(Game& game, int energy, const Callback& onClosed) {
    const auto quote = [&game, energy]() -> std::optional<Price> {
        const int need = missingEnergy(game, energy);
        if (need == 0) return std::nullopt;
        return Price{.gems = need * game.costs.RESET_ENERGY_GEMS_COUNT / GameData::MAX_ENERGY,
                     .itemType = DataSender::type_wait,
                     .itemId = "buy_energy"};
    };
    const int need = missingEnergy(game, energy);
    const Toll toll{.titleKey = "rechargeText",
                    .textKey = "rechargeText2",
                    .price = Quote(quote),
                    .placement = "Rew_BuyEnergy",
                    .isGemsOnly = need > game.costs.START_LEVEL_ENERGY,
                    .goodsHeight = 90};
    const auto window = game.stage.add<ForCrystalsMenu>(game, toll, Grant(refill, energy),
                                                        Grant(refillByFilm, need));
    const auto amount = window->body->addAt<Group>({0, 12});
    amount->addAt<Image>({-44, 0}, game.pictures.get("energy"), 1.3F);
    const auto number =
        amount->addAt<Text>({-4, 0}, "", game.texts.brown(44, Face::Counter).aligned(Align::Left));
    const auto counter = window->counters->addAt<Counter>(Counter::ENERGY_PLACE, game, "energy");
    const auto update = [&game, energy, number, counter] {
        if (const int left = missingEnergy(game, energy))
            number->setText("× " + std::to_string(left));
        counter->setText(std::to_string(game.data.energy()));
    };
    update();
    window->whileOpen.every(frames(1), update);
    window->closed.connect(onClosed);
}

}  // namespace ravel
