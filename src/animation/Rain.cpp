/*
 * Moves and draws falling drops or flakes, and plays splashes on the ground. The constructor fixes
 * the start point, speed and alpha of each drop; `step` then moves the drops along the common
 * vector `fall_` and sends a landed one back to its start, so their number stays the same. The
 * splashes run on their own and aren't tied to the places where drops land.
 */
#include "animation/Rain.h"

#include "engine/DrawList.h"

namespace ravel {
namespace {

constexpr int SPLASH_COUNT = 100;
constexpr float SPLASH_SCALE = 0.2F;

/// Returns how far a flake's size is from the usual size. Few flakes are large.
int sizeClassOf(int percent) {
    if (percent <= 50) return -2;
    if (percent <= 70) return -1;
    if (percent <= 85) return 0;
    return percent <= 95 ? 1 : 2;
}

}  // namespace

Rain::Rain(Random& random, float screenWidth, const RainLook& look) : look_(look) {
    const float aside = (look.toRight ? 1.F : -1.F) * std::cos(toRadians(look.angle));
    fall_ = Vec2{aside, 1} * look.length;
    for (int i = 1; i <= look.count; ++i) {
        const float above = random.offset(1, static_cast<int>(GH) + 100);
        // The starts are 10 units apart, so `count` sets how wide the strip is, not how dense: 500
        // drops take up 5000 units. The strip is shifted against the sideways drift.
        const Vec2 start{10 * static_cast<float>(i) - aside * screenWidth, -50 - above};
        Drop drop{.start = start, .position = start, .speed = look.speed, .alpha = look.alpha};
        if (look.isSnow) {
            const int percent = random.integer(1, 100);
            // With the look of `snow()`, class -2 gives radius 4, alpha 0.1 and speed 0.4, and
            // class 2 gives radius 8, alpha 0.3 and speed 0.8.
            const auto sizeClass = static_cast<float>(sizeClassOf(percent));
            drop.radius = look.radius + sizeClass;
            drop.alpha += (sizeClass + 2) / 20;
            drop.speed += sizeClass / 10;
        }
        drops_.push_back(drop);
    }
}

void Rain::step() {
    for (Drop& drop : drops_) {
        // Tested before the move, so a drop can pass the floor line by up to one step and stays
        // there until the next tick.
        const bool hasLanded = drop.position.y >= GH - look_.floor;
        drop.position = hasLanded ? drop.start : drop.position + fall_ * drop.speed;
    }
}

void Rain::draw(DrawList& list, const Paint& paint) const {
    const Vec2 across = Vec2{-fall_.y, fall_.x} * (look_.width / 2 / fall_.length());
    const auto addQuad = [&](const std::array<Vec2, 4>& corners, const Ink& ink) {
        std::array<DrawList::Corner, 4> quad;
        for (std::size_t i = 0; i < 4; ++i) quad[i] = {paint.transform * corners[i], ink};
        list.addPlain(quad, paint.clip);
    };
    Paint light = paint;
    if (look_.isSnow) light.additive = 1;
    for (const Drop& drop : drops_) {
        // A drop reaches from its position along `fall_`, at most `length` to the side, so this
        // margin keeps drops that are partly on the screen.
        const bool isVisible = drop.position.y >= -look_.length &&
                               drop.position.x >= list.visible.left - look_.length &&
                               drop.position.x <= list.visible.right + look_.length;
        if (!isVisible) continue;
        const Ink ink(light, Color::grey(look_.grey, drop.alpha));
        if (!look_.isSnow) {
            const Vec2 end = drop.position + fall_;
            addQuad({drop.position - across, drop.position + across, end + across, end - across},
                    ink);
            continue;
        }
        // Flakes are hexagons: at this size they look like discs.
        std::array<Vec2, 6> rim;
        for (std::size_t i = 0; i < rim.size(); ++i)
            rim[i] = drop.position + direction(60 * static_cast<float>(i)) * drop.radius;
        addQuad({rim[0], rim[1], rim[2], rim[3]}, ink);
        addQuad({rim[3], rim[4], rim[5], rim[0]}, ink);
    }
}

void startRain(Scope& scope, EffectsEngine& effects, Random& random, const ScreenGeometry& screen,
               Group& front, const Ref<Group>& back, const RainLook& look) {
    // Wide enough for the widest screen, since the window may be enlarged.
    const auto drops = scope.own(front.add<Rain>(random, 2 * GW, look));
    scope.every(ticks(1), [drops] { drops->step(); });

    const bool isFollowingView = look.isFollowingView;
    // The handlers below keep a copy of this function with its references to `random` and
    // `screen`, so both must exist as long as the scope.
    const auto randomPosition = [&random, &screen, back, isFollowingView] {
        const float x = random.offset(1, static_cast<int>(screen.GWS)) + screen.left();
        const Vec2 position{x, random.offset(1, static_cast<int>(GH))};
        return isFollowingView ? back->contentToLocal(position) : position;
    };
    for (int i = 0; i < SPLASH_COUNT; ++i) {
        const auto splash = scope.own(
            effects.createAnimation(*back, "effWOut", randomPosition(), {.scale = SPLASH_SCALE}));
        splash->setFrame(random.integer(1, splash->numFrames()));
        splash->finishedRun.connect(scope, [=, splash = splash.get()] {
            splash->setPosition(randomPosition());
            if (!isFollowingView) return;
            // Subtracting the converted origin removes the shift of `back` and leaves its scale.
            // If one unit becomes 0.5, the splash gets the scale 0.4. A zoom takes effect when the
            // current run of the splash ends.
            const Vec2 screenUnit = back->contentToLocal({1, 0}) - back->contentToLocal({});
            splash->setScale(SPLASH_SCALE / screenUnit.x);
        });
    }
}

}  // namespace ravel
