/*
 * Places pictures of a hand on the helper's layer and moves them with tasks. A fingertip and the
 * side the hand comes from are worked out from the target's current rectangle, so a pointing hand
 * follows a target that moves. The two demonstrations are endless or one-time animations started
 * in a local scope. Their public methods wait for a condition, and leaving them ends that scope
 * and with it the animation.
 */
#include "ui/PointingHelper.h"

#include "engine/Scoped.h"
#include "ui/Attention.h"

namespace ravel {
namespace {

/// From the fingertip to the centre of the hand's picture. The hand comes from the upper right.
constexpr Vec2 HAND{21, -30};
constexpr float HAND_SLANT = -135;
constexpr float HAND_SIZE = 1.3F;
/// How far a tapping hand rises.
constexpr float SWING = 29;
/// Size of the area that a tapping hand covers beside its fingertip.
constexpr Vec2 HAND_REACH{55, 70 + SWING};
/// How far the hand moves away after touching something.
constexpr Vec2 LIFT{0, -50};

/// The fingertip's position, and the side from which the hand comes: {1, -1} means from the upper
/// right.
struct Aim {
    Vec2 tip;
    Vec2 side;
};

/// The hand points at the upper edge of the target, or at a corner if the target is a long button,
/// so that its text stays readable. Near the edges of the screen the hand comes from the other
/// side, because it would otherwise be cut off.
Aim aimAt(const Rect& target, const ScreenGeometry& screen, bool isFromLeft) {
    constexpr float DEEPEST = 30, INWARDS = 5;
    // The tip goes a quarter of the height into the target, but at most 30: a target 80 high gives
    // 20, and from a height of 120 on it stays 30.
    const float depth = std::min(target.height() / 4, DEEPEST);
    const bool isLong = target.width() > 2 * target.height();
    const float corner = isFromLeft ? target.left + INWARDS : target.right - INWARDS;
    const float x = isLong ? corner : target.centre().x;
    const float top = target.top + depth;
    // The hand covers 55 units beside its tip, so with a right screen edge at 960, an x of 910
    // would need 965 and the hand comes from the left instead.
    const float sideX = isFromLeft || x + HAND_REACH.x > screen.right() ? -1.F : 1.F;
    // A hand from above needs 99 units over its tip. A target from 40 to 120 gives a top of 60,
    // which is too little, so the tip moves to 100 near the lower edge and the hand comes from
    // below.
    if (top < HAND_REACH.y) return {{x, target.bottom - depth}, {sideX, 1}};
    return {{x, top}, {sideX, -1}};
}

/// The area that the hand covers.
Rect areaHiddenByHand(const Aim& aim) {
    const auto [tip, side] = aim;
    const Vec2 reach{side.x * HAND_REACH.x, side.y * HAND_REACH.y};
    // The tip is a corner of this area, not its centre. A tip at {300, 200} with side {1, -1}
    // gives x from 300 to 355 and y from 101 to 200.
    return Rect::around(tip + reach / 2, HAND_REACH);
}

// The group's origin is the fingertip, because the picture is offset by `HAND`. Setting the
// position therefore places the tip, and a negative scale mirrors the hand around it.
class HelpFinger final : public Scoped<> {
public:
    HelpFinger(Game& game, Scope& parent, bool isFront)
        : Scoped(parent),
          hand(addAt<Image>(
              HAND, game.pictures.get(isFront ? "timeContriller/Hand" : "timeContriller/HandBack"),
              HAND_SIZE)) {
        name = "hand";
        hand->rotation = HAND_SLANT;
        scope.keep(keepAttention(game));
    }

    const Ref<Image> hand;

    // Moves only the picture inside the group, so it doesn't disturb code that positions the group
    // meanwhile. It never returns by itself; the scope in which it was started has to end it.
    Task animateFinger() {
        constexpr Duration LEG = ms(200);
        constexpr float NEAR = 8;
        hand->y = HAND.y - 21;
        while (true) {
            co_await scope.tween(hand, LEG, {.y = HAND.y - NEAR});
            co_await scope.tween(hand, LEG, {.y = HAND.y, .yScale = 0.8F * HAND_SIZE});
            co_await scope.tween(hand, LEG, {.y = HAND.y - NEAR, .yScale = HAND_SIZE});
            co_await scope.tween(hand, LEG, {.y = HAND.y - SWING});
        }
    }
};

Task drag(Game& game, Scope& scope, Group& layer, LiveRect from, LiveRect to,
          std::function<Ref<Node>()> load) {
    const auto placeOf = [&layer](const LiveRect& spot) {
        // The rectangle is read anew on each call, so a later call gives the new place of
        // something that has moved.
        return layer.contentToLocal(spot().centre());
    };
    const auto finger = scope.own(layer.add<HelpFinger>(game, scope, !load));
    finger->alpha = 0;
    if (to) {
        // Shown until the demonstration ends, because the helper's text mentions this mark.
        const auto mark = scope.own(layer.add<Image>(game.pictures.get("timeContriller/GoPlace")));
        mark->putBehind(*finger);
        // Captures the node and copies of the rest, since the local `mark` is gone after this
        // block while the callback still runs in each frame.
        const auto follow = [&mark = *mark, to, placeOf] { mark.setPosition(placeOf(to)); };
        follow();
        scope.every(frames(1), follow);
    }
    while (true) {
        finger->setPosition(placeOf(from) + LIFT);
        co_await ms(load ? 1000 : 500);
        // Read again after the pause, during which the target may have moved.
        const Vec2 aim = placeOf(from);
        co_await scope.tween(finger, ms(300), {.x = aim.x, .y = aim.y, .scale = 0.8F, .alpha = 1});
        const Vec2 start = placeOf(from);  // a row of cards may have scrolled back meanwhile
        finger->setPosition(start);
        if (!to) {
            co_await scope.tween(finger, ms(300), {.y = start.y + LIFT.y, .scale = 1, .alpha = 0});
            co_return finger->removeSelf();
        }
        const Vec2 end = placeOf(to);
        const Ref<Node> burden = load ? scope.own(load()) : nullptr;
        if (burden) {
            layer.insert(burden);
            burden->putBehind(*finger);
            burden->setPosition(start);
            // These tweens aren't awaited. The picture slides with the same duration and easing as
            // the finger below, which keeps the two together.
            scope.tween(burden, ms(600), {.x = end.x, .y = end.y}, {.ease = Ease::inOutQuad});
            scope.tween(burden, ms(300), {.alpha = 0}, {.delay = 600}).then([burden] {
                burden->removeSelf();
            });
        }
        co_await scope.tween(finger, ms(600), {.x = end.x, .y = end.y}, {.ease = Ease::inOutQuad});
        const Vec2 lifted = end + LIFT;
        co_await scope.tween(finger, ms(300),
                             {.x = lifted.x, .y = lifted.y, .scale = 1, .alpha = 0});
    }
}

Task pinch(Game& game, Scope& scope, Group& layer) {
    constexpr float HEIGHT = 300, ABOVE = HEIGHT - 15, REST = 150, NEAR = 100, FAR = 200;
    constexpr float PRESSED = 0.8F;
    const auto add = [&] { return scope.own(layer.add<HelpFinger>(game, scope, true)); };
    const std::array<Ref<HelpFinger>, 2> fingers{add(), add()};
    fingers[1]->xScale = -1;
    const auto move = [&](Duration time, float distance, float height, Ease ease) {
        scope.tween(fingers[1], time, {.x = GW / 2 - distance, .y = height}, {.ease = ease});
        // Both tweens take equally long, so it is enough for the caller to await this one.
        return scope.tween(fingers[0], time, {.x = GW / 2 + distance, .y = height}, {.ease = ease});
    };
    const auto press = [&](float yScale) {
        for (const auto& finger : fingers) scope.tween(finger, ms(200), {.yScale = yScale});
    };
    fingers[0]->setPosition({GW / 2 + REST, HEIGHT + LIFT.y});
    fingers[1]->setPosition({GW / 2 - REST, HEIGHT + LIFT.y});
    while (true) {
        co_await move(ms(200), REST, ABOVE, Ease::linear);
        // Not awaited, so the fingers flatten while they come down the last 15 units.
        press(PRESSED);
        co_await move(ms(200), REST, HEIGHT, Ease::linear);
        // The fingers are 300 apart, close to 200, spread to 400 and return to 300. Each round
        // ends in the position where the next one starts.
        co_await move(ms(500), NEAR, HEIGHT, Ease::inQuad);
        co_await move(ms(1000), FAR, HEIGHT, Ease::inOutQuad);
        co_await move(ms(500), REST, HEIGHT, Ease::outQuad);
        press(1);
        co_await move(ms(200), REST, ABOVE, Ease::linear);
        co_await move(ms(200), REST, HEIGHT + LIFT.y, Ease::linear);
    }
}

}  // namespace

Vec2 fingertipOn(const LiveRect& spot, const ScreenGeometry& screen) {
    return aimAt(spot(), screen, false).tip;
}

std::function<bool()> forLong(std::function<bool()> isSo) {
    // The counter lives in the returned function, so each watcher counts for itself. A single
    // false sets it back to 0.
    return [isSo = std::move(isSo), callsInARow = 0]() mutable {
        constexpr int LONG = 5 * FRAMES_PER_SECOND;
        callsInARow = isSo() ? callsInARow + 1 : 0;
        return callsInARow > LONG;
    };
}

Token PointingHelper::getFinger(LiveRect at, const Pointing& how) {
    const auto finger = layer_->add<HelpFinger>(game_, scope_, how.isFront);
    const auto aim = [at, &screen = game_.screen, isFromLeft = how.isFromLeft] {
        return aimAt(at(), screen, isFromLeft);
    };
    // `at` is moved away here, so `aim` must have taken its copy before.
    finger->scope.keep(pointAt({std::move(at), [aim] { return areaHiddenByHand(aim()); }}));
    // The finger is captured as a plain reference because its own scope stores this callback; an
    // owning one would make the finger hold itself.
    const auto follow = [aim, &layer = *layer_, &finger = *finger] {
        const auto [tip, side] = aim();
        finger.setPosition(layer.contentToLocal(tip));
        // The picture is drawn for the upper right: side {1, -1} gives the scales 1 and 1, and
        // {-1, 1} mirrors both axes.
        finger.xScale = side.x;
        finger.yScale = -side.y;
    };
    // Without this call, the hand would wait for the first callback to get its place.
    follow();
    finger->scope.every(frames(1), follow);
    if (how.isTapping) finger->scope.start(finger->animateFinger());
    return keepShown(finger);
}

Task PointingHelper::dragDemo(LiveRect from, LiveRect to, std::function<bool()> isDone,
                              std::function<Ref<Node>()> load) {
    std::vector<LiveRect> way{from};
    if (to) {
        way.push_back(to);
        // Empty rectangles along the line between the centres: from x 100 to x 600 they lie at
        // 200, 300, 400 and 500.
        for (const float share : {0.2F, 0.4F, 0.6F, 0.8F}) {
            way.push_back([from, to, share] {
                return Rect::around(lerp(from().centre(), to().centre(), share), {});
            });
        }
    }
    const Token clear = pointAt(std::move(way));
    const auto isLost = forLong(
        [&screen = game_.screen, from] { return !screen.visible().contains(from().centre()); });
    Scope shown(scope_);
    // `from` and `to` are moved only now, after `way` and `isLost` have copied what they need.
    shown.start(drag(game_, shown, *layer_, std::move(from), std::move(to), std::move(load)));
    co_await until([&] { return isDone() || isLost(); });
}

Task PointingHelper::pinchDemo(std::function<bool()> isDone) {
    Scope shown(scope_);
    shown.start(pinch(game_, shown, *layer_));
    co_await until(std::move(isDone));
}

}  // namespace ravel
