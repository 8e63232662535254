#include "battle/commands/Flights.h"

#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "engine/Task.h"

namespace ravel {
namespace {

/// Counts as flown sideways, so that even a throw straight down has an arc.
constexpr float LEAST_SPAN = 65;
constexpr float NEAR_ENOUGH = 25;

float withinCircle(float degrees) {
    if (degrees < 0) return degrees + 360;
    return degrees > 360 ? degrees - 360 : degrees;
}

Task steer(Ref<Node> object, Vec2 point, Steering steering) {
    const int time = steering.time.value_or(static_cast<int>(GW / steering.speed / 2));
    float heading = 0;
    for (int step = 0; step <= time + 1; ++step) {
        co_await ticks(0);
        heading = turnedToward(heading, headingOf(point - object->position()), steering.rot);
        object->setPosition(object->position() + alongHeading(heading) * steering.speed);
        if (dist2(object->position(), point) < NEAR_ENOUGH * NEAR_ENOUGH) break;
    }
}

Task slide(Scope& scope, Ref<Shape> shadow, Vec2 to, int time) {
    const float flat = shadow->yScale;
    scope.tween(shadow, ticks(time), {.x = to.x, .y = to.y});
    co_await scope.tween(shadow, ticks(time / 2), {.xScale = 0.5F, .yScale = flat / 2});
    co_await scope.tween(shadow, ticks(time - time / 2), {.xScale = 1, .yScale = flat});
    shadow->removeSelf();
}

}  // namespace

float turnedToward(float heading, float wanted, float rate) {
    heading = withinCircle(heading);
    wanted = withinCircle(wanted);
    const float side = std::abs(heading - wanted) < 180 ? 1 : -1;
    if ((heading - wanted) * side > 0) heading -= rate;
    if ((heading - wanted) * side < 0) heading += rate;
    return heading;
}

Handle upDownMove(Scope& scope, const Ref<Node>& model, Vec2 finish, int time, const Arc& arc) {
    const Vec2 start = model->position();
    const auto length = static_cast<float>(std::max(1, time));
    const float height = (std::abs(finish.x - start.x) + LEAST_SPAN) * arc.coef * length * length;
    const auto swell = [model, arc, facing = model->xScale < 0 ? -1.F : 1.F](float share) {
        if (!arc.isScale) return;
        model->yScale = arc.scale * (1 + std::sin(share * PI) * arc.maxScale);
        model->xScale = model->yScale * facing;
    };
    const auto placeAt = [=](float share) {
        if (share == 1) return finish;
        return lerp(start, finish, share) - Vec2{0, height * share * (1 - share) / 2};
    };
    swell(0);
    if (arc.isRotate) model->rotation = headingOf(placeAt(1 / length) - start);
    return scope.animate(ticks(time), [=](float share) {
        const Vec2 place = placeAt(share);
        if (arc.isRotate) model->rotation = headingOf(place - model->position());
        model->setPosition(place);
        swell(share);
    });
}

Handle upDownMoveNew(Scope& scope, const Ref<Node>& model, Vec2 finish, int time,
                     const Toss& toss) {
    const Vec2 start = model->position();
    const float peak = (start.y + finish.y) / 2 - (finish - start).length() * toss.height;
    const float defScale = model->yScale;
    const float maxScale = toss.maxScale.value_or(defScale);
    const auto length = static_cast<float>(std::max(2, time));
    const auto half = static_cast<float>(std::max(1, time / 2 - 1));
    return scope.animate(ticks(time), [=](float share) {
        const float fromTop = std::min(1.F, share * length / half - 1);
        const float lowness = fromTop * fromTop;
        const Vec2 place{std::lerp(start.x, finish.x, share),
                         std::lerp(peak, fromTop < 0 ? start.y : finish.y, lowness)};
        if (toss.isRotate) model->rotation = headingOf(place - model->position());
        model->setPosition(place);
        if (std::abs(maxScale) > std::abs(defScale))
            model->setScale(std::lerp(maxScale, defScale, lowness));
    });
}

Handle rocketMover(Scope& scope, const Ref<Node>& object, Vec2 point, const Steering& steering) {
    return scope.start(steer(object, point, steering));
}

void flyingShadow(Scope& scope, Group& ground, Vec2 from, Vec2 to, int time, float radius,
                  float flat) {
    const auto shadow = scope.own(ground.addAt<Shape>(from, radius, BLACK.withAlpha(0.3F)));
    shadow->yScale = flat;
    scope.start(slide(scope, shadow, to, std::max(2, time)));
}

}  // namespace ravel
