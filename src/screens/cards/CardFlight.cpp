/*
 * Plays the two parts of a received card's flight, which the caller starts in order: flash()
 * returns at once and leaves its light and sparks running, while fallOntoShelf() is awaited until
 * the card lands. Both draw effects in the shared sparks group and run their tweens in the
 * caller's scope.
 */
#include "screens/cards/CardFlight.h"

#include "engine/Shape.h"
#include "ui/Shelf.h"

namespace ravel {

Task leap(Scope& scope, Ref<Node> card, float x) {
    // This isn't awaited: it lasts as long as the two 800 ms halves of the jump together, so all
    // end at once.
    scope.tween(card, ms(1600), {.x = x, .scale = 1});
    co_await scope.tween(card, ms(800), {.y = 100}, {.ease = Ease::outCubic});
    co_await scope.tween(card, ms(800), {.y = GH / 2}, {.ease = Ease::inCubic});
}

CardFlight::CardFlight(Game& game, Scope& scope, Ref<Group> overlay)
    : game_(game), scope_(scope), overlay_(std::move(overlay)), sparks_(overlay_->add<Group>()) {}

void CardFlight::flash(const Ref<Node>& card) {
    const Vec2 place = card->position();
    game_.effects.createEffect(*sparks_, "manEffects/HellEffect", place, {.scale = 3});
    const auto light = overlay_->addAt<Shape>(place, Vec2{4 * GW, 2 * GH}, WHITE);
    light->alpha = 0;
    scope_.tween(light, ms(200), {.alpha = 0.5F});
    // The light grows for 200 ms, holds for 100 ms and fades until 600 ms.
    scope_.tween(light, ms(300), {.alpha = 0}, {.delay = 300}).then([light] {
        light->removeSelf();
    });
    scope_.start(sparkle(card));
}

Task CardFlight::sparkle(Ref<Node> card) {
    constexpr int SPARKS = 40;
    // The 40 sparks take about 2 seconds. The card's position is read again for each one, so the
    // trail follows it.
    for (int i = 0; i < SPARKS; ++i) {
        const Vec2 offset = game_.random.scatter(30);
        const float rotation = game_.random.offset(0, 360);
        game_.effects.createEffect(*sparks_, "towers/TowerCreateEffect", card->position() + offset,
                                   {.scale = 1.5F, .rotation = rotation});
        co_await ms(50);
    }
}

Task CardFlight::fallOntoShelf(Ref<Node> card, Vec2 place) {
    // The three turns last 1920 ms, which is the leap's 1600 plus the final 320.
    scope_.tween(card, ms(1920), {.rotation = 1080});
    co_await leap(scope_, card, GW - 200);
    scope_.tween(card, ms(320), {.x = place.x}, {.ease = Ease::inQuart});
    co_await scope_.tween(card, ms(320), {.y = place.y});
    burst(place);
}

void CardFlight::burst(Vec2 place) {
    for (const float scale : {1.F, 1.5F, 2.F}) {
        const float rotation = game_.random.offset(0, 360);
        game_.effects.createEffect(*sparks_, "towers/TowerCreateEffect", place,
                                   {.scale = scale, .rotation = rotation});
    }
}

}  // namespace ravel
