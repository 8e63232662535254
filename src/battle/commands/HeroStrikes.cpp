/*
 * Flies bees and a plane to their targets and reports the place of each explosion. sendBees
 * chooses the prey once for the whole swarm and starts one flyBee per bee, while sendPlane starts
 * a single flyPlane. These coroutines move a body and its shadow with paired tweens, show the
 * blast and then call `landed`. For the bees, `battle.random` decides targets, blast times and
 * duds, and `visualRandom` only what is seen.
 */
#include "battle/commands/HeroStrikes.h"

#include "animation/Emitters.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"

namespace ravel {
namespace {

Ref<Sprite> addSmoke(GameEngine& battle, Vec2 place, float scale, float alpha) {
    Ref<Sprite> smoke = battle.createEffect(
        "effSmoke", place, {.scale = scale, .rotation = battle.visualRandom.offset(1, 360)});
    smoke->alpha = alpha;
    return smoke;
}

/// The smoke rises and drifts with the wind.
void addRisingSmoke(GameEngine& battle, Vec2 place, float scale) {
    const Ref<Sprite> smoke = addSmoke(battle, place, scale, 0.4F);
    const auto frames = static_cast<float>(smoke->numFrames());
    const float wind = battle.game.weather.wind();
    // With 20 frames and a scale of 0.5, this is 20, so the smoke ends 21 to 40 higher.
    const float rise = 2 * frames * scale;
    const float x = place.x + (battle.visualRandom.offset(-4, 4) + wind * frames);
    const float y = place.y + (-rise - battle.visualRandom.offset(1, static_cast<int>(rise)));
    const float turn = battle.visualRandom.offset(-30, 30) + 45 * wind;
    battle.scope.tween(smoke, ticks(smoke->numFrames() - 2),
                       {.x = x, .y = y, .rotation = smoke->rotation + turn});
}

// ---- bees

constexpr int DIVE = 20;

/// A bee and its shadow on the ground.
struct Bee {
    GameEngine& battle;
    Ref<Sprite> body;
    Ref<Shape> shadow;

    // Both tweens have the same time and easing, so the shadow arrives together with the body, and
    // awaiting the body's handle is enough.
    Handle fly(Vec2 to, float groundY, Vec2 shadowScale, int time, Ease ease) const {
        const Motion motion{.ease = ease};
        const Props shadowEnd{
            .x = to.x, .y = groundY, .xScale = shadowScale.x, .yScale = shadowScale.y};
        battle.scope.tween(shadow, ticks(time), shadowEnd, motion);
        return battle.scope.tween(body, ticks(time), {.x = to.x, .y = to.y}, motion);
    }
    void remove() const {
        body->removeSelf();
        shadow->removeSelf();
    }
};

/// Returns a random number near `base`, so that the bees don't all move alike.
int varied(Random& random, int base) {
    // A base of 20 gives 13 to 28 ticks, on average about the base itself. The lower limit keeps
    // the time positive for a tiny base.
    return std::max(1, base * 6 / 10 + random.integer(1, base * 8 / 10));
}

Vec2 randomWaver(GameEngine& battle) {
    return {battle.visualRandom.offset(-5, 5), battle.visualRandom.offset(1, 10)};
}

// The end of a dud: it smokes and fades without bombBlast, and `landed` is not called for it.
Task smokeAndVanish(Bee bee) {
    GameEngine& battle = bee.battle;
    co_await ticks(60 + battle.visualRandom.integer(1, 30));
    bee.body->pause();
    for (int left = 30; left > 0; --left) {
        if (battle.visualRandom.chance(0.5)) addRisingSmoke(battle, bee.body->position(), 0.7F);
        co_await ticks(0);
    }
    co_await battle.scope.tween(bee.body, ticks(20), {.alpha = 0});
    bee.remove();
}

Task flyBee(GameEngine& battle, Vec2 target, std::vector<GameUnit*> prey, BeeStrike strike) {
    Random& random = battle.random;
    const float side = strike.point.x > GW / 2 ? 1 : -1;
    // The bee hovers on the side of the target that faces the middle: with `side` 1, 300 to the
    // left and 200 above.
    const Vec2 hover = target - Vec2{300 * side, 200};
    const int approach = strike.time / 4;
    // For the default 90 ticks, the approach gets 22 and each hovering leg (90 - 22 - 20) / 4 =
    // 12, before `varied` changes them.
    const int quarterOfHovering = (strike.time - approach - DIVE) / 4;
    const Vec2 away{battle.visualRandom.offset(-200, 200), 150 + battle.visualRandom.offset(1, 50)};
    const Vec2 start = hover + Vec2{away.x, -away.y};
    // Adding `away` again starts the shadow apart from the bee; they meet in x at the hover point.
    // With hover {400, 200}, target.y 400 and away {100, 160}, the bee starts at {500, 40} and the
    // shadow at {600, 560}.
    const Vec2 shadowStart = Vec2{start.x, target.y} + away;
    const Placing placing{.scale = 0.5F, .facing = static_cast<int>(side)};
    const Bee bee{.battle = battle,
                  .body = battle.scope.own(battle.effects.createAnimation(
                      *battle.mcEffectsContainer, "anim/G_bee", start, placing)),
                  .shadow = addShadow(battle, shadowStart, 12)};

    co_await bee.fly(hover, target.y, {0.3F, 0.2F}, varied(random, approach), Ease::inOutQuad);
    // Flies up, down and up again. The loop is left after the second rise, so that the dive starts
    // from the high point.
    for (const bool isLastRise : {false, true}) {
        const int time = varied(random, quarterOfHovering);
        const Vec2 up = randomWaver(battle);
        const Vec2 highPoint = hover + Vec2{up.x, -10 - up.y};
        co_await bee.fly(highPoint, target.y - up.y / 4, {0.4F, 0.3F}, time, Ease::inOutQuad);
        if (isLastRise) break;
        const Vec2 down = randomWaver(battle);
        const Vec2 lowPoint = hover + down;
        co_await bee.fly(lowPoint, target.y + down.y / 4, {0.6F, 0.4F}, time, Ease::inOutQuad);
    }
    if (!prey.empty()) {
        // Aims at where the prey is expected when the dive of 20 ticks ends. Without prey, the bee
        // keeps its scattered point.
        const Vec2 ahead = random.pick(prey)->getNextPosition(DIVE);
        target = ahead + random.scatter(20);
    }
    co_await bee.fly(target, target.y, GROUND_SHADOW, DIVE, Ease::inBack);

    // One bee in five hops on, and 40 percent of those are duds, so about 8 in 100 never explode.
    const bool hopsFirst = random.chance(0.2);
    if (hopsFirst) {
        const float turn = side * (720 + battle.visualRandom.offset(1, 360));
        battle.scope.tween(bee.body, ticks(28), {.rotation = turn});
        const Vec2 hop{side * random.offset(30, 45), 0};
        bee.shadow->removeSelf();
        co_await upDownMove(battle.scope, bee.body, target + hop, 20 + random.integer(1, 10));
        battle.mcBackContainer->insert(bee.body);
        const bool isDud = random.chance(0.4);
        if (isDud) co_return co_await smokeAndVanish(bee);
        co_await ticks(random.integer(15, 60));
    }
    const Vec2 place = bee.body->position();
    bee.remove();
    bombBlast(battle, place);
    strike.landed(place);
}

// ---- the plane

struct Bomb {
    Ref<Group> carrier;
    Ref<Sprite> fuse;  ///< null if this bomb has none
};

/// Creates the falling bomb, and hides the one on the plane.
Bomb releaseBomb(GameEngine& battle, BoneSprite& plane, int kind, float side) {
    const Ref<Group> carrier =
        battle.scope.own(battle.mcEffectsContainer->addAt<Group>(plane.position()));
    carrier->xScale = side;
    for (const BoneSprite::ShownPart& part : plane.shownParts()) {
        if (part.name != "Bomb") continue;
        const Affine place = plane.transform() * part.transform;
        // The length of the transform's first axis is its scale, whatever the rotation: {0.3, 0.4}
        // gives 0.5. A length has no sign, so the mirroring comes from the carrier's xScale.
        const float scale = Vec2{place.a, place.b}.length();
        carrier->setPosition({place.tx, place.ty});
        carrier->add<Image>(*part.picture, scale);
    }
    // Hidden only after the loop, because shownParts must still list it there.
    plane.setPartVisible("Bomb", false);
    const bool hasFuse = kind <= 2;
    if (!hasFuse) return {.carrier = carrier, .fuse = nullptr};
    return {.carrier = carrier,
            .fuse = battle.effects.createAnimation(*carrier, "eff/10BombFire", {12, -4})};
}

Task flyOff(GameEngine& battle, Ref<Node> plane, Ref<Node> shadow, Vec2 goal) {
    const Motion faster{.ease = Ease::inQuad};
    battle.scope.tween(shadow, ticks(60), {.x = goal.x}, faster);
    // Starts after 50 ticks and lasts 10, so the plane fades at the very end of its 60-tick
    // flight.
    battle.scope.tween(plane, ticks(10), {.alpha = 0.1F}, {.ease = Ease::inQuad, .delay = 50});
    co_await battle.scope.tween(plane, ticks(60), {.x = goal.x, .y = goal.y}, faster);
    plane->removeSelf();
    shadow->removeSelf();
}

// For a point at {600, 400} and `side` 1, the plane appears at {150, 200} and releases the bomb at
// {200, 280}; the bomb covers the rest in 30 ticks. A strike time of 60 therefore leaves 30 for
// the approach.
Task flyPlane(GameEngine& battle, PlaneStrike strike) {
    constexpr int FALL = 30;
    Scope& scope = battle.scope;
    const Vec2 point = strike.point;
    const float side = point.x < GW / 2 ? -1 : 1;
    const int approach = std::max(1, strike.time - FALL);
    const Vec2 start = point - Vec2{450 * side, 200};
    const Vec2 drop = point - Vec2{400 * side, 120};

    const Ref<BoneSprite> plane =
        scope.own(battle.effects.createAnim(*battle.mcFireBallsLevel, "G_plane", start, ANIM_RUN));
    plane->xScale *= side;
    const bool hasOtherBomb = strike.bomb < 4;
    if (hasOtherBomb) {
        // releaseBomb looks for the part named "Bomb", so the pictures of a numbered part are
        // moved to that name. Number 4 needs no change.
        const Sequence pictures = plane->changePart("Bomb" + std::to_string(strike.bomb), {});
        plane->changePart("Bomb", pictures);
    }
    const Ref<Shape> bombShadow = addShadow(battle, {start.x, point.y}, 16);
    scope.tween(bombShadow, ticks(approach), {.x = drop.x, .xScale = 0.4F, .yScale = 0.3F},
                {.ease = Ease::outBack});
    co_await scope.tween(plane, ticks(approach), {.x = drop.x, .y = drop.y},
                         {.ease = Ease::outBack});

    // Until now one shadow served both. From here it follows the bomb, so the plane needs its own.
    const Ref<Shape> planeShadow = addShadow(battle, {plane->x, point.y}, 16);
    const Bomb bomb = releaseBomb(battle, *plane, strike.bomb, side);
    co_await ticks(0);
    scope.tween(bombShadow, ticks(FALL), {.x = point.x, .xScale = 1, .yScale = 0.7F},
                {.ease = Ease::inQuad});
    scope.tween(bomb.carrier, ticks(FALL), {.x = point.x, .y = point.y}, {.ease = Ease::inQuad});
    for (int left = FALL; left > 0; --left) {
        co_await ticks(0);
        const float rotation = battle.visualRandom.offset(-5, 5);
        const float scale = 0.4F + 0.4F * static_cast<float>(battle.visualRandom.real());
        const Vec2 tail = bomb.carrier->position() + Vec2{0, 10};
        AddBlood(battle, UnitType::ORK)
            .newR(tail, static_cast<int>(-side), rotation,
                  {.scale = scale, .parent = battle.mcEffectsContainer.get()});
        if (bomb.fuse) addSmoke(battle, bomb.fuse->pointIn(*battle.mcEffectsContainer), 0.5F, 0.5F);
    }
    bomb.carrier->removeSelf();
    bombShadow->removeSelf();
    bombBlast(battle, point);
    AddBlood(battle, UnitType::WARRIOR).addOnwards(point, static_cast<int>(side));
    // Started but not awaited, so that `landed` is called together with the blast and not 60 ticks
    // later.
    scope.start(flyOff(battle, plane, planeShadow, point - Vec2{200 * side, 200}));
    strike.landed(point);
}

}  // namespace

void sendBees(GameEngine& battle, const BeeStrike& order) {
    BeeStrike strike = order;
    // The approach takes a quarter and the dive 20 ticks, so 30 leaves 3 for hovering. A much
    // shorter time would make that share negative.
    strike.time = std::max(30, strike.time);
    const std::vector<GameUnit*> prey = findUnits(battle, {.centre = strike.point,
                                                           .radius = 150,
                                                           .isHarts = false,
                                                           .order = UnitOrder::Shuffled,
                                                           .count = strike.count,
                                                           .noFlying = true,
                                                           .noInvisible = true,
                                                           .noSpirits = true});
    for (int i = 0; i < strike.count; ++i) {
        const Vec2 target = strike.point + battle.random.scatter(70);
        // flyBee takes its arguments by value, apart from the battle, so `landed` stays available
        // after sendBees has returned.
        battle.scope.start(flyBee(battle, target, prey, strike));
    }
}

void sendPlane(GameEngine& battle, const PlaneStrike& strike) {
    battle.scope.start(flyPlane(battle, strike));
}

}  // namespace ravel
