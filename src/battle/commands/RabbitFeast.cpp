/*
 * Replaces a unit by a copy that plays its death and then falls into parts. Each part except the
 * shadow either fades where it lies or gets a rabbit of its own, which runs up, chews, and then
 * drags the part home, flings it away or leaves it to fade. All tasks run in the battle's scope
 * and go on after the unit is deleted, so they hold handles and copies instead of the unit. The
 * random choices come from `visualRandom`.
 */
#include "battle/commands/RabbitFeast.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

constexpr float RABBIT_SCALE = 0.25F;
constexpr float MOUTH_DISTANCE = 10 * RABBIT_SCALE;  ///< from the rabbit's mouth to its feet

// Passed and captured by value, so that each task and callback keeps its own handle to the part.
struct Meal {
    GameEngine& battle;
    AddBlood blood;
    Ref<Image> part;
};

Task fadeAway(Scope& scope, Ref<Image> part, int delay) {
    co_await ticks(delay);
    co_await scope.tween(part, ticks(30), {.alpha = 0});
    part->removeSelf();
}

/// Throws the part away. Up to an area of 1200, larger parts turn less and land sooner.
void fling(const Meal& meal) {
    const auto& [battle, blood, part] = meal;
    const Vec2 size = part->bounds().size();
    const int weight = static_cast<int>(size.x * size.y / 100);
    // A part of 20 x 30 has weight 6 and makes 6 half turns in 26 to 31 ticks. At 40 x 30 the
    // weight is 12, and the minimum of 1 leaves one half turn in 26 ticks.
    const int halfTurns = std::max(1, std::abs(12 - weight));
    const int time = 25 + battle.visualRandom.integer(1, halfTurns);
    const Vec2 landing = part->position() + battle.visualRandom.scatter(50);
    flingPart(battle, part, blood,
              {.from = part->position(), .to = landing, .time = time, .turn = 180 * halfTurns});
}

/// Adds small bloodstains around the part for `time` ticks, while a rabbit eats or drags it.
void drip(const Meal& meal, int time, int radius) {
    // Stops two ticks early, so no stain is added after the part has been flung or removed. The
    // position is read at each step, so the stains follow a dragged part.
    meal.battle.scope.eachStep(ticks(std::max(1, time - 2)), [meal, radius](Step) {
        if (!meal.battle.visualRandom.chance(0.2)) return;
        meal.blood.newBot(meal.part->position() + meal.battle.visualRandom.scatter(radius), 0.5F);
    });
}

void showRing(GameEngine& battle, Vec2 feet) {
    battle.createEffect("effGoldCircle", feet - Vec2{0, 15}, {.scale = 0.5F});
}

Task eat(Meal meal, int delay) {
    GameEngine& battle = meal.battle;
    Random& random = battle.visualRandom;
    Scope& scope = battle.scope;
    const Ref<Image> part = meal.part;
    co_await ticks(delay);
    const float distance = 50 + random.offset(1, 50);
    const Vec2 home = part->position() + direction(random.offset(1, 360)) * distance;
    // 1 if the rabbit comes from the left and must face right, otherwise -1.
    const float side = home.x > part->x ? -1 : 1;
    const Ref<BoneSprite> rabbit =
        scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Rabit", home, ANIM_RUN));
    rabbit->xScale = RABBIT_SCALE * side;
    showRing(battle, home);
    // Two units of length per tick: a distance of 80 takes 40 ticks.
    const int runTime = static_cast<int>(distance / 2);
    // Stops the feet 2.5 short of the part, on the side of the rabbit's home, so that the mouth is
    // at the part.
    const Vec2 beforePart = part->position() - Vec2{MOUTH_DISTANCE * side, 1};
    co_await scope.tween(rabbit, ticks(runTime), {.x = beforePart.x, .y = beforePart.y});

    const int chewing = 30 + random.integer(1, 60);
    rabbit->setSequence("eat");
    meal.blood.newR(part->position(), static_cast<int>(side), random.offset(-80, -30) / 4,
                    {.width = 0.25F});
    drip(meal, chewing, 50);
    co_await ticks(chewing);

    rabbit->xScale = -rabbit->xScale;
    // One rabbit in five drags its part and needs three times as long. The other parts are flung
    // or left to fade with equal chance, 40 % each.
    const bool isDragging = random.chance(0.2);
    const int wayHome = isDragging ? 3 * runTime : runTime;
    rabbit->setSequence(isDragging ? "goBack" : ANIM_RUN);
    if (isDragging) {
        drip(meal, wayHome, 10);
        // The part ends as far from the rabbit's feet as it started, and both tweens take the same
        // time, so it stays at the mouth.
        scope.tween(part, ticks(wayHome), {.x = home.x + MOUTH_DISTANCE * side, .y = home.y});
    } else if (random.chance(0.5)) {
        fling(meal);
    } else {
        scope.start(fadeAway(scope, part, random.integer(30, 90)));
    }
    co_await scope.tween(rabbit, ticks(wayHome), {.x = home.x, .y = home.y});
    showRing(battle, home);
    rabbit->removeSelf();
    // A part that was flung or left to fade must not be removed here, because it is still being
    // shown.
    if (isDragging) part->removeSelf();
}

Task fallApart(GameEngine& battle, Ref<BoneSprite> copy, AddBlood blood) {
    copy->setSequence(ANIM_DEATH);
    copy->play();
    // Falls apart shortly before the animation ends: 30 frames give 28 ticks. Animations of fewer
    // than two frames don't wait.
    co_await ticks(std::max(0, copy->numFrames() - 2));
    for (const Ref<Image>& part : getParts(*copy, *battle.mcUnitsContainer)) {
        battle.scope.own(part);
        if (part->name == "Shadow") {
            part->removeSelf();
        } else if (battle.visualRandom.chance(0.5)) {
            // The different delays keep the rabbits from all arriving at once.
            battle.scope.start(eat({battle, blood, part}, battle.visualRandom.integer(1, 60)));
        } else {
            const int delay = battle.visualRandom.integer(150, 240);
            battle.scope.start(fadeAway(battle.scope, part, delay));
        }
    }
}

}  // namespace

void feedToRabbits(GameUnit& man) {
    GameEngine& battle = man.battle;
    // The copy must be made before the unit is deleted.
    const Ref<BoneSprite> copy = battle.scope.own(createManCopy(man, *battle.mcUnitsContainer));
    man.deleteIt();
    battle.scope.start(fallApart(battle, copy, AddBlood(man)));
}

}  // namespace ravel
