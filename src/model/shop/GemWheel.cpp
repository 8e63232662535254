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

constexpr int TURN = 360;
constexpr int SEGMENT = 45;

/// Returns the rotation at which the wheel stops. It turns two to four times before that.
float restAfter(Game& game, float rotation) {
    if (game.levels.isConditionMet("fairWheel"))
        return rotation - 2 * TURN + static_cast<float>(game.random.integer(-15, 15));
    const int turns = static_cast<int>(std::floor(rotation / TURN)) - 2;
    // Every second segment pays 8 gems or more, and the wheel stops in one of these. It misses them
    // in one of 45 spins: if `degreesInSegment` is 45, the pointer is already in the next segment.
    const int goodSegment = 2 * game.random.integer(1, 4);
    const int degreesInSegment = game.random.integer(1, SEGMENT);
    return static_cast<float>(TURN * turns - SEGMENT * goodSegment + degreesInSegment);
}

}  // namespace

int gemsUnderPointer(const Costs& costs, float rotation) {
    // When the wheel turns clockwise, its segments pass the pointer in reverse order.
    const auto passedSegments = static_cast<std::size_t>(within360(std::floor(rotation)) / SEGMENT);
    const std::size_t last = costs.gemWheel.size() - 1;
    return costs.gemWheel[last - passedSegments];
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
