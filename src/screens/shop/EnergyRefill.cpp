#include "screens/shop/EnergyRefill.h"

#include "model/shop/Costs.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "ui/Counter.h"
#include "ui/ForCrystalsMenu.h"

namespace ravel {

void openEnergyRefill(Game& game, int energy, const Callback& onClosed) {
    const int least = game.costs.START_LEVEL_ENERGY;
    const int need = std::max(1, std::max(energy, least) - game.data.energy());
    const int gems = need * game.costs.RESET_ENERGY_GEMS_COUNT / GameData::MAX_ENERGY;
    const Toll toll{
        .titleKey = "rechargeText",
        .textKey = "rechargeText2",
        .price = {.gems = gems, .itemType = DataSender::type_wait, .itemId = "buy_energy"},
        .placement = "Rew_BuyEnergy",
        .isGemsOnly = need > least,
        .goodsHeight = 70};
    const auto window = game.stage.add<ForCrystalsMenu>(game, toll, [&game, need](bool isByAd) {
        game.observer.dispatchEvent(ADD_ENERGY, need);
        game.analytics.send(isByAd ? DataSender::BUY_ENERGY_ADS : DataSender::BUY_ENERGY);
    });
    const auto amount = window->body->addAt<Group>({0, 8});
    amount->addAt<Image>({-44, 0}, game.pictures.get("energy"), 1.3F);
    amount->addAt<Text>({-4, 0}, "× " + std::to_string(need),
                        game.texts.brown(44, Face::Counter).aligned(Align::Left));
    window->counters->addAt<Counter>(Counter::ENERGY_PLACE, game, "energy")
        ->setText(std::to_string(game.data.energy()));
    window->closed.connect(onClosed);
}

}  // namespace ravel
