/*
 * Flies objects along curves, either by a formula for the whole flight or by steering tick by
 * tick. `upDownMove` and `upDownMoveNew` derive each position from the share of the time that has
 * passed, so the flight ends at `finish`. `rocketMover` instead starts `steer`, which bends the
 * heading with `turnedToward` and may stop beside its target. `flyingShadow` knows nothing of the
 * object above it, so its caller must pass matching points and times. Since y grows downwards,
 * heights are subtracted.
 */
#include "battle/commands/Flights.h"

#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "engine/Task.h"

namespace ravel {
namespace {

/// Added to the horizontal distance, so that objects thrown straight down also fly in a curve.
constexpr float LEAST_SPAN = 65;
// An object that moves more than 50 per tick can jump over this circle; then the time limit ends
// its flight.
constexpr float NEAR_ENOUGH = 25;

// Corrects by one full turn at most, so `degrees` must lie between -360 and 720: -15 becomes 345,
// 365 becomes 5.
float withinCircle(float degrees) {
    if (degrees < 0) return degrees + 360;
    return degrees > 360 ? degrees - 360 : degrees;
}

// Takes its arguments by value, because the task runs on after `rocketMover` has returned.
Task steer(Ref<Node> object, Vec2 point, Steering steering) {
    // Without a given time, the object gets the ticks in which it covers half of `GW`; `speed`
    // must not be 0 then.
    const int time = steering.time.value_or(static_cast<int>(GW / steering.speed / 2));
    float heading = 0;
    for (int step = 0; step <= time + 1; ++step) {
        co_await ticks(0);
        const float wanted = headingOf(point - object->position());
        heading = turnedToward(heading, wanted, steering.rot);
        object->setPosition(object->position() + alongHeading(heading) * steering.speed);
        const bool hasArrived = dist2(object->position(), point) < NEAR_ENOUGH * NEAR_ENOUGH;
        if (hasArrived) break;
    }
}

// The two scale tweens split `time` without a rest, even if it is odd: 29 is 14 + 15.
Task slideShadow(Scope& scope, Ref<Shape> shadow, Vec2 to, int time) {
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
    // If the angles differ by more than 180, the shorter way crosses 0 and the direction is
    // reversed: from 350 towards 10 at rate 15, the result is 365, which the next call takes as 5.
    const float side = std::abs(heading - wanted) < 180 ? 1 : -1;
    // If the first step goes too far, the second one takes it back.
    if ((heading - wanted) * side > 0) heading -= rate;
    if ((heading - wanted) * side < 0) heading += rate;
    return heading;
}

Handle upDownMove(Scope& scope, const Ref<Node>& model, Vec2 finish, int time, const Arc& arc) {
    const Vec2 start = model->position();
    const float facing = model->xScale < 0 ? -1 : 1;
    const auto duration = static_cast<float>(std::max(1, time));
    const float span = std::abs(finish.x - start.x) + LEAST_SPAN;
    // At half time the object is `height / 8` above the straight line: for 235 across in 20 ticks,
    // 300 * 0.01 * 400 = 1200, so 150.
    const float height = span * arc.coef * duration * duration;
    const auto updateScale = [model, arc, facing](float share) {
        if (!arc.isScale) return;
        model->yScale = arc.scale * (1 + std::sin(share * PI) * arc.maxScale);
        model->xScale = model->yScale * facing;
    };
    const auto positionAt = [=](float share) {
        if (share == 1) return finish;
        return lerp(start, finish, share) - Vec2{0, height * share * (1 - share) / 2};
    };
    updateScale(0);
    if (arc.isRotate) model->rotation = headingOf(positionAt(1 / duration) - start);
    return scope.animate(ticks(time), [=](float share) {
        const Vec2 position = positionAt(share);
        // Must come before `setPosition`, because the direction is measured from the previous
        // position.
        if (arc.isRotate) model->rotation = headingOf(position - model->position());
        model->setPosition(position);
        updateScale(share);
    });
}

Handle upDownMoveNew(Scope& scope, const Ref<Node>& model, Vec2 finish, int time,
                     const Toss& toss) {
    const Vec2 start = model->position();
    const float top = (start.y + finish.y) / 2 - (finish - start).length() * toss.height;
    const float defScale = model->yScale;
    const float maxScale = toss.maxScale.value_or(defScale);
    // A top size that isn't larger than the present size is ignored.
    const bool isSwelling = std::abs(maxScale) > std::abs(defScale);
    const auto duration = static_cast<float>(std::max(2, time));
    // For 30 ticks this is 14, so the phase is 0 at tick 14 and 1 at tick 28. The minimum of 1
    // avoids a division by 0 in very short flights.
    const auto timeToTop = static_cast<float>(std::max(1, time / 2 - 1));
    return scope.animate(ticks(time), [=](float share) {
        // -1 at the start, 0 at the top, 1 at the end
        const float phase = std::min(1.F, share * duration / timeToTop - 1);
        const bool isRising = phase < 0;
        const float belowTop = phase * phase;
        const Vec2 position{std::lerp(start.x, finish.x, share),
                            std::lerp(top, isRising ? start.y : finish.y, belowTop)};
        if (toss.isRotate) model->rotation = headingOf(position - model->position());
        model->setPosition(position);
        if (isSwelling) model->setScale(std::lerp(maxScale, defScale, belowTop));
    });
}

Handle rocketMover(Scope& scope, const Ref<Node>& object, Vec2 point, const Steering& steering) {
    return scope.start(steer(object, point, steering));
}

void flyingShadow(Scope& scope, Group& ground, Vec2 from, Vec2 to, int time, float radius,
                  float flat) {
    const auto shadow = scope.own(ground.addAt<Shape>(from, radius, BLACK.withAlpha(0.3F)));
    // Must be set before `slideShadow` is called, which reads it as the full height to return to.
    shadow->yScale = flat;
    scope.start(slideShadow(scope, shadow, to, std::max(2, time)));
}

}  // namespace ravel
