/*
 * Jumps by half a turn when the landscape side changes, then eases back to 0.
 */
#include "ui/Rotator.h"

#include "model/Game.h"

namespace ravel {

Rotator::Rotator(Game& game)
    : Scoped(game.screenScope), time_(game.device.facts.isTablet ? 750 : 600) {
    game.device.turned.connect(scope, [this](Landscape side) { turn(side); });
}

void Rotator::turn(Landscape side) {
    if (side == side_) return;
    side_ = side;
    // A turn still under way would otherwise compete for the rotation.
    stopTweens();
    rotation = side == Landscape::Right ? -180 : 180;
    scope.tween(shared_from_this(), ms(time_), {.rotation = 0}, {.ease = Ease::inOutQuad});
}

}  // namespace ravel
