/*
 * Sends out bees that each run as a task of their own: approach, sway, dive, then burst, hop or
 * fizzle out. sendBees looks for victims once, and the bees share that list, so several can dive
 * at the same unit. Draws from `battle.random` decide where and when a bee comes down and whether
 * it bursts; `battle.looks` feeds only what is seen. Keep the two apart when adding draws.
 */
#include "battle/commands/Bees.h"

#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"

namespace ravel {
namespace {

constexpr int DIVE = 20;

using Landed = std::function<void(Vec2)>;

/// 0.6 to 1.4 of that, so that no two fly alike.
int drawTime(Random& random, int time) {
    // A time of 100 gives 60 plus 1 to 80, so 61 to 140. The inner maximum keeps the range valid
    // for tiny times: 0 gives 1.
    return time * 3 / 5 + random.integer(1, std::max(1, time * 4 / 5));
}

struct Bee {
    Bee(GameEngine& battle, Vec2 hover, float ground, float side)
        : battle(battle), hover(hover), ground(ground), side(side) {
        // The bee appears 151 to 200 above its hover point and up to 200 to either side, then
        // flies in.
        const Vec2 away{battle.looks.offset(-200, 200), -150 - battle.looks.offset(1, 50)};
        body = battle.scope.own(battle.effects.createAnimation(
            *battle.mcEffectsContainer, "anim/G_bee", hover + away, {.scale = 0.5F}));
        // Multiplying keeps the scale of 0.5 and mirrors the bee if `side` is -1.
        body->xScale *= side;
        shadow = battle.scope.own(battle.mcBackContainer->addAt<Shape>(Vec2{body->x, ground}, 12.F,
                                                                       Color::grey(0.1F, 0.3F)));
        shadow->xScale = 0.3F;
        shadow->yScale = 0.2F;
    }

    /// To that place beside where it hovers; the lower, the larger its shadow.
    Handle fly(Vec2 offset, int time, Vec2 shadowSize) const {
        const Motion smooth{.ease = Ease::inOutQuad};
        const Vec2 goal = hover + offset;
        // The shadow follows sideways in full but takes a quarter of the vertical offset, as it
        // lies on the ground. Both tweens last equally long, so awaiting the body's handle covers
        // the shadow too.
        battle.scope.tween(shadow, ticks(time),
                           {.x = goal.x,
                            .y = ground + offset.y / 4,
                            .xScale = shadowSize.x,
                            .yScale = shadowSize.y},
                           smooth);
        return battle.scope.tween(body, ticks(time), {.x = goal.x, .y = goal.y}, smooth);
    }
    Vec2 drawSway() const {
        const float x = battle.looks.offset(-5, 5);
        const float y = battle.looks.offset(1, 10);
        return {x, y};
    }

    GameEngine& battle;
    Vec2 hover;
    float ground, side;
    Ref<Sprite> body;
    Ref<Shape> shadow;
};

void burst(const Bee& bee, const Landed& landed) {
    const Vec2 place = bee.body->position();
    bee.body->removeSelf();
    bombBlast(bee.battle, place, 0.5F);
    landed(place);
}

// Takes the bee by value, like hop, because the task outlives the caller's Bee; the copy refers to
// the same sprite. This path ends without calling `landed`.
Task fizzleOut(Bee bee) {
    GameEngine& battle = bee.battle;
    co_await ticks(60 + battle.looks.integer(1, 30));
    bee.body->pause();
    for (int i = 0; i < 60; ++i) {
        // A quarter chance in 60 passes gives about 15 puffs.
        if (battle.looks.chance(0.25)) {
            const Ref<Sprite> puff = battle.effects.createEffect(
                *battle.mcEffectsContainer, "effSmoke", bee.body->position(),
                {.scale = 0.7F, .rotation = battle.looks.offset(1, 360)});
            puff->alpha = 0.4F;
            battle.scope.tween(puff, ticks(puff->numFrames()), {.y = puff->y - 30});
        }
        co_await ticks(0);
    }
    co_await battle.scope.tween(bee.body, ticks(20), {.alpha = 0});
    bee.body->removeSelf();
}

/// It hits the ground, spins and hops on.
Task hop(Bee bee, Landed landed) {
    GameEngine& battle = bee.battle;
    const float turn = bee.side * (720 + battle.looks.offset(1, 360));
    battle.scope.tween(bee.body, ticks(28), {.rotation = turn});
    const Vec2 end = bee.body->position() + Vec2{bee.side * battle.random.offset(30, 45), 0};
    co_await upDownMove(battle.scope, bee.body, end, 20 + battle.random.integer(1, 10));
    battle.mcBackContainer->insert(bee.body);
    if (battle.random.chance(0.4)) {
        // The fizzling runs as a separate task, and returning here skips the burst below.
        battle.scope.start(fizzleOut(bee));
        co_return;
    }
    co_await ticks(battle.random.integer(15, 60));
    burst(bee, landed);
}

Task attack(GameEngine& battle, Vec2 target, int time, std::vector<GameUnit*> victims,
            Landed landed) {
    const float side = target.x > GW / 2 ? 1 : -1;
    // The bee hovers 200 above the target and 300 towards the middle of the screen: for a target
    // in the right half, `side` is 1 and the bee waits to its left.
    const Bee bee(battle, target - Vec2{300 * side, 200}, target.y, side);
    const int approach = time / 4;
    // A time of 90 gives an approach of 22 and swings of (90 - 22 - 20) / 4 = 12 before drawTime
    // varies them.
    const int swing = (time - approach - DIVE) / 4;
    co_await bee.fly({}, drawTime(battle.random, approach), {0.3F, 0.2F});
    int swingTime = drawTime(battle.random, swing);
    // The sway's y is 1 to 10, so this goal lies 11 to 20 above the hover point and the next one 1
    // to 10 below it: the bee bobs up, down and up before it dives.
    co_await bee.fly(Vec2{0, -10} - bee.drawSway(), swingTime, {0.4F, 0.3F});
    co_await bee.fly(bee.drawSway(), swingTime, {0.6F, 0.4F});
    swingTime = drawTime(battle.random, swing);
    co_await bee.fly(Vec2{0, -10} - bee.drawSway(), swingTime, {0.4F, 0.3F});

    if (!victims.empty()) {
        const float x = battle.random.offset(-20, 20);
        const float y = battle.random.offset(-20, 20);
        // Aims where the victim will be when the dive ends, give or take 20. Without victims, the
        // bee dives at the place it was given.
        target = battle.random.pick(victims)->getNextPosition(DIVE) + Vec2{x, y};
    }
    const Motion diving{.ease = Ease::inBack};
    battle.scope.tween(bee.shadow, ticks(DIVE),
                       {.x = target.x, .y = target.y, .xScale = 1, .yScale = 0.7F}, diving);
    co_await battle.scope.tween(bee.body, ticks(DIVE), {.x = target.x, .y = target.y}, diving);
    bee.shadow->removeSelf();
    // One bee in five hops, and 0.4 of those fizzle out, so about 92 of 100 bees burst and call
    // `landed`.
    if (battle.random.chance(0.8)) {
        burst(bee, landed);
    } else {
        battle.scope.start(hop(bee, std::move(landed)));
    }
}

}  // namespace

void sendBees(GameEngine& battle, const BeeSwarm& swarm, std::function<void(Vec2)> landed) {
    const std::vector<GameUnit*> victims = findUnits(battle, {.centre = swarm.point,
                                                              .radius = 150,
                                                              .isHarts = false,
                                                              .order = UnitOrder::Shuffled,
                                                              .count = swarm.count,
                                                              .noFlying = true,
                                                              .noInvisible = true,
                                                              .noSpirits = true});
    for (int i = 0; i < swarm.count; ++i) {
        const float x = battle.random.offset(-70, 70);
        const float y = battle.random.offset(-70, 70);
        // At least 30 ticks are needed to keep the swing from going negative: 30 gives (30 - 7 -
        // 20) / 4 = 0, which drawTime raises to 1.
        battle.scope.start(
            attack(battle, swarm.point + Vec2{x, y}, std::max(30, swarm.time), victims, landed));
    }
}

}  // namespace ravel
