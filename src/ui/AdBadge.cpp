/*
 * Keeps the sign's colour and pulse in step with the supply of ads: ad news and the end of the
 * pause both lead to update(), which needs hadAd_ as well as a ready ad.
 */
#include "ui/AdBadge.h"

#include "services/outside/AdNetwork.h"

namespace ravel {

// Never returns by itself; it runs until its scope is cleared or ended.
Task beckon(Scope& scope, Ref<Node> sign, float size) {
    for (;;) {
        co_await ms(500);
        co_await scope.tween(sign, ms(500), {.scale = 0.9F * size}, {.ease = Ease::inBack});
        co_await scope.tween(sign, ms(500), {.scale = size}, {.ease = Ease::outBack});
    }
}

AdBadge::AdBadge(Game& game, float size, Seconds pause)
    : Scoped(game.scope),
      game_(game),
      sign_(add<Image>(game.pictures.get("watch-film"), size)),
      size_(size),
      hadAd_(pause == 0 && game.ads.isReady()),
      beating_(scope) {
    setTapGuard(TapGuard::HastyPayment);
    game.ads.listen(scope, [this](AdNews) { update(); });
    if (pause > 0) {
        scope.after(ms(1000 * static_cast<int>(pause)), [this] {
            hadAd_ = game_.ads.isReady();
            update();
        });
    }
    update();
}

void AdBadge::update() {
    // Stops the old pulse first, so that repeated news can't leave two running.
    beating_.clear();
    const bool isReady = hadAd_ && game_.ads.isReady();
    sign_->saturation = isReady ? 1.F : 0.F;
    sign_->setScale(size_);
    if (isReady) beating_.start(beckon(beating_, sign_, size_));
}

}  // namespace ravel
