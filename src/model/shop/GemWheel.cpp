#include "model/shop/GemWheel.h"

#include <cmath>

#include "model/Costs.h"
#include "model/Game.h"
#include "model/map/LevelsManager.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/saves/LoadSave.h"

namespace ravel {
namespace {

constexpr int SEGMENT = 45;

/// It rolls on for about two turns.
float restAfter(Game& game, float rotation) {
    if (game.levels.holds("fairWheel"))
        return rotation - 720 + static_cast<float>(game.random.integer(-15, 15));
    const int turns = static_cast<int>(std::floor(rotation / 360)) - 2;
    // Every second segment pays 8 gems or more. At 45 degrees the wheel has just left the chosen
    // one: one spin in 45 is unlucky after all.
    const int goodSegment = 2 * game.random.integer(1, 4);
    return static_cast<float>(360 * turns - SEGMENT * goodSegment +
                              game.random.integer(1, SEGMENT));
}

}  // namespace

int gemsUnderPointer(const Costs& costs, float rotation) {
    const int whole = static_cast<int>(std::floor(rotation)) % 360;
    const int turned = (whole + 360) % 360 / SEGMENT;
    return costs.gemWheel[costs.gemWheel.size() - 1 - static_cast<std::size_t>(turned)];
}

WheelStop stopGemWheel(Game& game, float rotation) {
    const SaveScope oneSave(game.saves);
    WheelStop stop{restAfter(game, rotation)};
    stop.gems = gemsUnderPointer(game.costs, stop.rotation);
    game.observer.dispatchEvent(ADD_GEM, stop.gems);
    game.analytics.addGems(stop.gems, DataSender::type_ads, "ads_wheel");
    return stop;
}

}  // namespace ravel
