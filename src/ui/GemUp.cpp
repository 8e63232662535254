/*
 * Shows a rising gem sign and pays out what it owes at most once: after growing, when the device
 * reports suspension or exit, or on removal, whichever comes first. These paths all meet in
 * `grant`, where `owed_` tells whether anything is left to pay.
 */
#include "ui/GemUp.h"

#include "engine/Device.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"

namespace ravel {

GemUp::GemUp(Game& game, int count) : Scoped(game.scope), game_(game), owed_(count) {
    constexpr Color GEM_COLOR = Color::hex(0x9fe8ff);
    const auto sign = add<Group>();
    const Picture& gem = game.pictures.get("CrystalSmall");
    sign->addAt<Image>({-13, 2}, gem, 0.55F)->tint = BLACK;
    sign->addAt<Image>({-15, 0}, gem, 0.55F);
    sign->addAt<Text>({6, 0}, std::to_string(count),
                      game.texts.light(26, Face::Title).colored(GEM_COLOR).aligned(Align::Left));
    for (Signal<>* leaving : {&game.device.suspended, &game.device.exiting})
        leaving->connect(scope, [this] { grant(); });
    scope.start(rise(sign));
}

Task GemUp::rise(Ref<Node> sign) {
    // Measured before the sign is shrunk to 0.1. A height of 40 gives 20, so the sign rises to
    // -18, then to -58 and, while fading, to -68.
    const float speed = sign->bounds().height() / 2;
    sign->setScale(0.1F);
    co_await scope.tween(sign, ms(300), {.y = -0.9F * speed, .scale = 1});
    grant();
    co_await scope.tween(sign, ms(2000), {.y = sign->y - 2 * speed});
    co_await scope.tween(sign, ms(500), {.y = sign->y - speed / 2, .alpha = 0.1F});
    removeSelf();
}

void GemUp::grant() {
    const int count = owed_;
    if (count == 0) return;
    // Cleared before the event is sent, so that a listener that removes this sign can't cause a
    // second payment through `onRemove`.
    owed_ = 0;
    game_.observer.dispatchEvent(ADD_GEM, count);
    game_.analytics.addGems(count, DataSender::type_free, "findOnMap");
}

void GemUp::onRemove() {
    // If the scope has already ended, the whole game is being closed.
    if (!scope.isEnded()) grant();
    Scoped::onRemove();
}

}  // namespace ravel
