// Tweens, timers and tasks. All run in a Scope, here the page's, and stop when it ends. So no code
// has to stop them, and their callbacks may use everything on the page.
#include "backstage/gallery/Gallery.h"
#include "engine/Image.h"
#include "engine/Polygon.h"
#include "engine/Shape.h"
#include "services/Localization.h"

namespace ravel::gallery {
namespace {

constexpr Motion TO_AND_FRO{.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true};

Ref<Image> addStar(GalleryPage& page, const std::string& caption, Vec2 place = {}) {
    return page.stand(caption).addAt<Image>(place, page.game.pictures.get("star"), 0.8F);
}

void tweens(GalleryPage& page) {
    Scope& scope = page.scope;
    scope.tween(addStar(page, "tween, to and fro", {-70, 0}), ms(900), {.x = 70, .rotation = 144},
                TO_AND_FRO);
    scope.tweenFrom(addStar(page, "tweenFrom, with a delay"), ms(600), {.scale = 0},
                    {.ease = Ease::outBack, .delay = 300});
    scope.tween(addStar(page, "a tween of effects"), ms(900), {.scale = 1.6F, .saturation = 0},
                TO_AND_FRO);

    const auto thrown = addStar(page, "x and y, eased differently", {-80, 50});
    scope.tween(thrown, ms(1600), {.x = 80}, {.runs = Motion::FOR_EVER});
    scope.tween(thrown, ms(800), {.y = -50},
                {.ease = Ease::outQuad, .runs = Motion::FOR_EVER, .isPingPong = true});

    const auto shaken = addStar(page, "two of tweenBy on x", {-75, 0});
    scope.tweenBy(shaken, ms(2000), {.x = 130}, TO_AND_FRO);
    scope.tweenBy(shaken, ms(100), {.x = 16}, TO_AND_FRO);
}

void timers(GalleryPage& page) {
    const TextStyle digits = page.game.texts.light(44, Face::Counter);
    const auto sum = page.stand("animate a number").add<Text>("0", digits);
    page.scope.animate(
        ms(2000), [sum](float share) { sum->setText(std::to_string(roundHalfUp(share * 500))); },
        TO_AND_FRO);

    const auto clock = page.stand("every second").add<Text>("0", digits);
    page.scope.every(ms(1000), [clock, seconds = 0]() mutable {
        ++seconds;
        clock->setText(std::to_string(seconds));
    });

    Group& stand = page.stand("after, then");
    page.scope.after(ms(500), [&page, &stand] {
        const auto disc = stand.add<Shape>(50.F, WHITE);
        page.scope.tweenFrom(disc, ms(400), {.alpha = 0}).then([disc] { disc->fill = BLACK; });
    });
}

/// A task reads like its timeline. Never make one of a capturing lambda, which would be gone when
/// the task goes on.
Task patrol(Scope& scope, Ref<BoneSprite> knight) {
    while (true) {
        knight->setSequence("run");
        co_await scope.tween(knight, ticks(40), {.x = -knight->x});
        knight->setSequence("melee");
        co_await clipEnd(knight);
        knight->setSequence("stay");
        co_await ticks(15);
        knight->xScale = -knight->xScale;
    }
}

/// The same figure, animated by a clock that the page steps itself. A battle does the same.
void ownClock(GalleryPage& page) {
    const auto clock = std::make_shared<Clock>(page.game.log);
    page.scope.keep(clock);
    // Made after the scope has got the clock, so the scope removes it before it destroys the clock.
    const auto field = page.scope.own(page.stand("a Clock of its own").add<Group>());
    field->setClock(*clock);
    field->setScale(2);
    page.game.effects.createAnim(*field, "Knight", {0, 22}, "run");
    page.scope.every(frames(5), [&slow = *clock] { slow.step(); });
}

}  // namespace

void easings(GalleryPage& page) {
    page.setGrid(7, 4);
    for (const std::string_view name : easeNames()) {
        const Ease curve = *easeByName(name);
        Group& stand = page.stand(std::string(name));
        std::vector<Vec2> graph;
        for (int step = 0; step <= 100; ++step) {
            const float time = static_cast<float>(step) / 100;
            graph.push_back({100 * time - 50, 35 - 70 * ease(curve, time)});
        }
        stand.add<Line>(graph, WHITE, 2.F);
        const auto dot = stand.addAt<Shape>(graph.front(), 6.F, Color::hex(0xffc83c));
        page.scope.tween(dot, ms(2000), {.x = 50}, {.runs = Motion::FOR_EVER});
        page.scope.tween(dot, ms(2000), {.y = -35}, {.ease = curve, .runs = Motion::FOR_EVER});
    }
}

void motion(GalleryPage& page) {
    page.setGrid(4, 3);
    tweens(page);
    timers(page);
    Group& stand = page.stand("a Task");
    stand.setScale(2);
    page.scope.start(patrol(page.scope, page.game.effects.createAnim(stand, "Knight", {-30, 22})));
    ownClock(page);
}

}  // namespace ravel::gallery
