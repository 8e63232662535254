#include "screens/shop/EnergyRefill.h"

#include "model/shop/Costs.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "ui/ForCrystalsMenu.h"

namespace ravel {

void openEnergyRefill(Game& game, int energy, const Callback& onClosed) {
    const int need = std::max(energy, game.costs.START_LEVEL_ENERGY) - game.data.energy();
    const int gems = need * game.costs.RESET_ENERGY_GEMS_COUNT / GameData::MAX_ENERGY;
    const Toll toll{.titleKey = "rechargeText",
                    .textKey = "rechargeText2",
                    .price = {.gems = gems, .itemType = "type_wait", .itemId = "buy_energy"}};
    const auto window = game.stage.add<ForCrystalsMenu>(game, toll, [&game, need](bool /*isByAd*/) {
        game.observer.dispatchEvent(ADD_ENERGY, need);
    });
    const auto amount = window->body->addAt<Group>({0, 40});
    amount->addAt<Image>({-20, 0}, game.pictures.get("energy"), 0.6F);
    amount->addAt<Text>({4, 0}, "× " + std::to_string(need),
                        game.texts.brown(26, Face::Counter).aligned(Align::Left));
    window->closed.connect(onClosed);
}

}  // namespace ravel
