/*
 * Stages the abduction of a sheep as a chain of tasks led by `fetchSheep`. It shows the sheep,
 * flies the saucer in, awaits `abduct` and then `flyAway`, which removes the saucer and its
 * shadow. Beside the abduction runs `markRange`, which draws the circle and starts `shoot` for the
 * lightning. These two branches aren't linked by a signal but only by matching tick counts, so a
 * change to one duration affects the other branch.
 */
#include "battle/commands/Ufo.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

constexpr float RANGE = 150;
constexpr float HOVERING = 140;  ///< height above the point
constexpr int FLIGHT = 90, ABDUCTION = 150;

void strikeUnit(GameUnit& man, const UfoStrikes& strikes) {
    // The strike lands a few ticks after the beam has chosen its target, which may have died in
    // between.
    if (man.isDead) return;
    if (strikes.stun) man.addCast("StunElectric", {.time = strikes.stun});
    man.haveDemage({.damage = strikes.damage});
    // A ground unit killed here leaves blood and is deleted at once, while a flying one is left to
    // its own death.
    if (!man.isDead || man.isFlying) return;
    AddBlood(man).add(man.position());
    man.deleteIt();
}

/// Strikes random enemies until the tick `end` or until `strikes.count` is used up. One last strike
/// may come shortly after `end`.
Task shoot(GameEngine& battle, Ref<Image> ufo, Vec2 point, UfoStrikes strikes, int end) {
    const UnitQuery around{.centre = point,
                           .radius = RANGE,
                           .isHarts = false,
                           .order = UnitOrder::Shuffled,
                           .count = 1};
    while (true) {
        if (GameUnit* target = findUnit(battle, around)) {
            for (const char* beam : {"light/MageLight", "light/BlueLight"})
                createLineEffect(battle, beam, ufo->position(), target->hartPoint());
            battle.playSound("sndLight");
            // The beams are seen for 4 ticks before the damage comes.
            battle.scope.after(ticks(4), [target, strikes] { strikeUnit(*target, strikes); });
            // `strikes` is the task's own copy. A try that finds nobody uses up no strike.
            --strikes.count;
        }
        const bool isOver = strikes.count <= 0 || battle.tickCount() >= end;
        if (isOver) co_return;
        co_await ticks(battle.random.integer(1, 15));
    }
}

Task markRange(GameEngine& battle, Vec2 point, Ref<Image> ufo, UfoStrikes strikes) {
    const Ref<Image> circle = battle.scope.own(battle.mcBackContainer->addAt<Image>(
        point, battle.game.pictures.get("images/unitImages/FireRadius.png"), 0.1F));
    circle->alpha = 0.5F;
    // The scale becomes 0.75 for a range of 150. It is derived from `RANGE`, so the circle changes
    // together with the radius that `shoot` searches.
    co_await battle.scope.tween(circle, ticks(30), {.scale = RANGE / 200, .alpha = 0.8F},
                                {.ease = Ease::inBack});
    // Counted from the start of this task, the end is at 30 + 150 + 20 = 200 ticks. `abduct`
    // starts 20 ticks later, waits 30 and lifts for 150, which also makes 200.
    const int end = battle.tickCount() + ABDUCTION + 20;  // when the sheep is in the saucer
    // The handle lets the circle close early when the strikes are used up, and at `end` even if a
    // last strike is still to come.
    const Handle shooting = battle.scope.start(shoot(battle, ufo, point, strikes, end));
    while (shooting.isActive() && battle.tickCount() < end) co_await ticks(0);
    co_await battle.scope.tween(circle, ticks(30), {.scale = 0.1F, .alpha = 0.1F},
                                {.ease = Ease::outBack});
    circle->removeSelf();
}

Task shineRing(GameEngine& battle, Ref<Group> ray, int delay) {
    co_await ticks(delay);
    // A child of the ray, so its height is relative to the ray: it rises from 55 below the ray's
    // origin to 55 above and fades out of sight with the ray.
    const Ref<Shape> ring = ray->addAt<Shape>({0, 55}, 60.F, WHITE.withAlpha(0.1F));
    ring->xScale = 0.5F;
    ring->yScale = 0.35F;
    co_await battle.scope.tween(ring, ticks(60), {.y = -55});
    ring->removeSelf();
}

// Lifts the sheep by `HOVERING`, up to the saucer, and returns when the sheep, its shadow and the
// ray are gone. The saucer stays for `flyAway`.
Task abduct(GameEngine& battle, Ref<BoneSprite> sheep, Ref<Image> ufo) {
    Scope& scope = battle.scope;
    const Ref<Group> ray =
        scope.own(battle.mcEffectsContainer->addAt<Group>(ufo->position() + Vec2{0, 90}));
    ray->toBack();
    ray->add<Image>(battle.game.pictures.get("images/other/UfoRay.png"));
    scope.tweenFrom(ray, ticks(30), {.alpha = 0});
    // A ring starts every 15 ticks and rises for 60, so about four are on their way at once.
    for (int i = 1; i <= 10; ++i) scope.start(shineRing(battle, ray, 15 * i));
    battle.playSound("magic_ufo_sheep");
    co_await ticks(30);

    // The sheep's built-in shadow would rise with it, so it is hidden and a separate one stays on
    // the ground.
    const Ref<Shape> shadow = addShadow(battle, sheep->position(), 20, GROUND_SHADOW);
    // Comes after the ray was sent to the back, so the sheep is drawn behind the ray and the
    // saucer.
    battle.mcEffectsContainer->insert(sheep, 0);
    sheep->setPartVisible("Shadow", false);
    // Most sheep kick a few times before they start to run.
    sheep->setSequence(ANIM_RUN);
    if (battle.visualRandom.chance(0.7)) {
        sheep->setSequence(ANIM_ATTACK1);
        // Whole rounds of the kick, so the length must be read after the change to that sequence.
        // The run starts two ticks before the last round ends.
        const int kicking = sheep->numFrames() * battle.visualRandom.integer(1, 3);
        scope.after(ticks(kicking - 2), [sheep] { sheep->setSequence(ANIM_RUN); });
    }
    scope.tween(sheep, ticks(50), {.rotation = 30}, {.ease = Ease::outQuad, .delay = 5});
    // Starts at tick 56, after the first swing has ended at 55, so the two tweens don't fight over
    // the rotation.
    scope.tween(sheep, ticks(50), {.rotation = -30}, {.ease = Ease::inQuad, .delay = 56});
    scope.tween(shadow, ticks(ABDUCTION), {.xScale = 0.5F, .yScale = 0.4F, .alpha = 0.1F},
                {.ease = Ease::inQuad});
    // The delay of 120 and the 30 ticks of fading end together with the lift.
    scope.tween(ray, ticks(30), {.alpha = 0.1F}, {.delay = ABDUCTION - 30});
    co_await scope.tween(sheep, ticks(ABDUCTION), {.y = sheep->y - HOVERING},
                         {.ease = Ease::inQuad});
    sheep->removeSelf();
    shadow->removeSelf();
    ray->removeSelf();
}

Task flyAway(GameEngine& battle, Ref<Image> ufo, Ref<Shape> shadow, Vec2 point) {
    Random& random = battle.visualRandom;
    Scope& scope = battle.scope;
    battle.playSound("magic_ufo_out");
    const auto side = static_cast<float>(random.sign());
    const float endX = (point.x + random.offset(200, 600)) * side;
    const float endY = point.y - random.offset(400, 600);
    // Puts the shadow 280 to 420 below the saucer instead of 140, which makes the saucer look
    // higher.
    const float ground = endY + HOVERING * random.offset(2, 3);
    scope.tween(shadow, ticks(FLIGHT), {.x = endX, .y = ground, .xScale = 0.4F, .yScale = 0.3F},
                {.ease = Ease::inBack});
    scope.tween(ufo, ticks(FLIGHT), {.rotation = 10 * side}, {.ease = Ease::outBack});
    // Each axis has its own tween, as the easing differs: sideways it first swings back, upwards
    // it simply speeds up. They last equally long, so awaiting one is enough before the removal.
    scope.tween(ufo, ticks(FLIGHT), {.x = endX}, {.ease = Ease::inBack});
    scope.tween(ufo, ticks(10), {.alpha = 0.1F}, {.delay = FLIGHT - 10});
    co_await scope.tween(ufo, ticks(FLIGHT), {.y = endY}, {.ease = Ease::inQuad});
    ufo->removeSelf();
    shadow->removeSelf();
}

// Takes its arguments by value, because it runs on long after `callUfo` has returned.
Task fetchSheep(GameEngine& battle, Vec2 point, UfoStrikes strikes) {
    Random& random = battle.visualRandom;
    Scope& scope = battle.scope;
    // The saucer starts 300 to 599 to the left or right of its hovering place; the height differs
    // by 200 to 599, up or down.
    const float startX = (random.offset(1, 300) - 600) * static_cast<float>(random.sign());
    const float startY = (random.offset(1, 400) - 600) * static_cast<float>(random.sign());

    co_await ticks(10);
    battle.createEffect("effNinjaDustG", point)->yScale = 0.8F;
    battle.playSound("sndTp");
    co_await ticks(4);
    const Ref<BoneSprite> sheep =
        scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Sheep", point));
    scope.tweenFrom(sheep, ticks(5), {.alpha = 0});
    co_await ticks(30);

    battle.playSound("magic_ufo_in");
    const Vec2 hover = point - Vec2{0, HOVERING};
    const Ref<Image> ufo = scope.own(battle.mcEffectsContainer->addAt<Image>(
        hover + Vec2{startX, startY}, battle.game.pictures.get("images/other/Ufo.png"), 0.5F));
    // Takes the saucer's sideways start, but lies 280 to 700 below it and closes in to 140 during
    // the flight.
    const Vec2 below = point + Vec2{startX, startY + random.offset(140, 560)};
    const Ref<Shape> shadow = addShadow(battle, below, 40, {0.2F, 0.14F});
    ufo->rotation = startX < 0 ? 40 : -40;
    scope.tweenFrom(ufo, ticks(10), {.alpha = 0});
    scope.tweenFrom(shadow, ticks(10), {.alpha = 0});
    scope.tween(shadow, ticks(FLIGHT), {.x = point.x}, {.ease = Ease::outBack});
    scope.tween(shadow, ticks(FLIGHT), {.y = point.y, .xScale = 1, .yScale = 0.7F},
                {.ease = Ease::outQuad});
    scope.tween(ufo, ticks(FLIGHT), {.y = hover.y}, {.ease = Ease::outQuad});
    co_await scope.tween(ufo, ticks(FLIGHT), {.x = hover.x, .rotation = 0},
                         {.ease = Ease::outBack});

    co_await ticks(10);
    // Started without awaiting, so that the lightning strikes while the sheep is lifted.
    scope.start(markRange(battle, point, ufo, strikes));
    co_await ticks(20);
    co_await abduct(battle, sheep, ufo);
    co_await ticks(30);
    co_await flyAway(battle, ufo, shadow, point);
}

}  // namespace

void callUfo(GameEngine& battle, Vec2 point, const UfoStrikes& strikes) {
    battle.scope.start(fetchSheep(battle, point, strikes));
}

}  // namespace ravel
