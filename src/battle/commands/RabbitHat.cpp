/*
 * Sends a hat over a road and turns its stops into running bombs. `sendRabbitHat` chooses the
 * stops, `flyAlongRoad` visits them and lays an egg at each but the last, and after a delay each
 * egg starts a `runToEnemies` task of its own. The rabbits outlive the hat's flight, so the tasks
 * and callbacks copy the road instead of referring to it. Places on the road and places of the hat
 * differ by `HAT_HEIGHT`, which is subtracted for flying and added for eggs and the shadow.
 */
#include "battle/commands/RabbitHat.h"

#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/constants/Clips.h"

namespace ravel {
namespace {

constexpr Vec2 HAT_HEIGHT{0, 50};  ///< from the road up to the hat
// In ticks, from laying the egg until the rabbit starts.
constexpr int HATCHING = 73;
constexpr float RABBIT_SPEED = 5;
constexpr float RABBIT_SCALE = 0.25F;

void explode(GameEngine& battle, Vec2 place, double damage) {
    popBlast(battle, place);
    const UnitQuery around{.centre = place, .radius = 80, .isHarts = false, .count = 100};
    bigBumCommand(battle, around, [damage](GameUnit& unit) {
        // Flying units within the radius stay unhurt.
        if (!unit.isFlying) unit.haveDemage({.damage = damage});
    });
}

/// Returns the ticks that the rabbit needs for this distance, plus one tick as a pause. The points
/// of a road are 10 apart; 0.01 makes up for rounding errors in this distance.
int hopTime(float distance) {
    // A distance of 10 gives 2 - 0.01, rounded up to 2, plus 1 = 3 ticks. Without the 0.01, a
    // distance of 10.0001 would take 4. A distance of 0 gives 1, so the time is never zero.
    return static_cast<int>(std::ceil(distance / RABBIT_SPEED - 0.01F)) + 1;
}

/// The rabbit runs along the road towards the enemies and explodes near the first one. It stays as
/// far beside the road as its egg was.
Task runToEnemies(GameEngine& battle, Path way, Vec2 place, double damage) {
    // The rabbit runs from here to lower indices. The first goal is `place` itself, so it spends
    // one tick there before it moves on.
    const int first = way.nearest(place);
    const Vec2 aside = place - way.point(first);
    const Ref<BoneSprite> rabbit = battle.scope.own(
        battle.effects.createAnim(*battle.mcUnitsContainer, "Rabit", place, ANIM_RUN));
    battle.playSound("mage_hat_rabbit");
    for (int point = first; point > 1; --point) {
        const Vec2 goal = way.point(point) + aside;
        rabbit->xScale = goal.x > rabbit->x ? RABBIT_SCALE : -RABBIT_SCALE;
        const int time = hopTime((goal - rabbit->position()).length());
        // Not awaited, because the loop below must look for enemies at each tick of the hop and
        // not only at its end.
        battle.scope.tween(rabbit, ticks(time), {.x = goal.x, .y = goal.y});
        for (int tick = 0; tick < time; ++tick) {
            co_await ticks(0);
            const Vec2 here = rabbit->position();
            const GameUnit* enemy =
                findUnit(battle, {.centre = here, .radius = 30, .isHarts = false, .count = 1});
            if (!enemy) continue;
            // An enemy within 30 sets off the explosion, but the damage reaches all walking units
            // found within 80.
            explode(battle, here, damage);
            co_return rabbit->removeSelf();
        }
    }
    // The rabbit met nobody before the start of the road, so it vanishes without an explosion.
    rabbit->removeSelf();
}

void layEgg(GameEngine& battle, const Path& way, Vec2 hat, int side, double damage) {
    Random& random = battle.visualRandom;
    for (const char* effect : {"effGBang", "effYFlame"}) {
        const Vec2 beside{random.offset(1, 30), random.offset(1, 30)};
        battle.createEffect(effect, hat + beside, {.rotation = random.offset(1, 360)});
    }
    // On the ground, 25 beside the hat in its flying direction: a hat at (400, 200) that flew left
    // lays its egg at (375, 250).
    const Vec2 place = hat + HAT_HEIGHT + Vec2{25 * static_cast<float>(side), 0};
    battle.effects.createEffect(*battle.mcUnitsContainer, "casts/AggFall", place, {.facing = side});
    battle.playSound("mage_hat_egg");
    // The road is captured by value, because the hat's task, which owns `way`, may be over when
    // the egg hatches.
    battle.scope.after(ticks(HATCHING), [&battle, way, place, damage] {
        battle.scope.start(runToEnemies(battle, way, place, damage));
    });
}

void sparkle(GameEngine& battle, Vec2 hat) {
    for (int i = 0; i < 3; ++i) {
        const Vec2 beside = battle.visualRandom.scatter(20);
        battle.createEffect("effGStars", hat + beside,
                            {.rotation = battle.visualRandom.offset(1, 360)});
    }
}

/// Moves the hat's shadow and sometimes drops a leaf, until the hat is removed.
Task followHat(GameEngine& battle, Ref<Node> hat, Ref<Node> shadow) {
    // The hat's removal at the end of `flyAlongRoad` is the only signal that ends this loop. Until
    // then, about every fourth tick drops a leaf.
    while (!hat->isRemoved()) {
        shadow->setPosition(hat->position() + HAT_HEIGHT);
        if (battle.visualRandom.chance(0.25)) {
            const std::string leaf = "effLeaf" + std::to_string(battle.visualRandom.integer(1, 3));
            const Vec2 beside = battle.visualRandom.scatter(5);
            battle.createEffect(leaf, hat->position() + beside);
        }
        co_await ticks(0);
    }
    shadow->removeSelf();
}

Task flyAlongRoad(GameEngine& battle, Vec2 from, std::vector<Vec2> stops, Path way, double damage) {
    const Ref<Sprite> hat = battle.scope.own(
        battle.effects.createAnimation(*battle.mcFireBallsLevel, "anim/Hat", from - HAT_HEIGHT));
    const Ref<Image> shadow = battle.scope.own(
        battle.mcBackContainer->add<Image>(battle.game.pictures.get("images/Shadow.png"), 0.5F));
    battle.scope.start(followHat(battle, hat, shadow));
    sparkle(battle, hat->position());
    // The direction is known only after a flight, so the first one is tilted as if the hat flew
    // right.
    int side = 1;
    for (std::size_t i = 0; i < stops.size(); ++i) {
        const float startX = hat->x;
        hat->rotation = -10 * static_cast<float>(side);
        co_await rocketMover(battle.scope, hat, stops[i] - HAT_HEIGHT,
                             {.speed = 7, .rot = 14, .time = 120});
        side = hat->x > startX ? 1 : -1;
        const bool isLastStop = i + 1 == stops.size();
        // The hat only vanishes at its last stop: 10 stops give 9 eggs.
        if (!isLastStop) layEgg(battle, way, hat->position(), side, damage);
    }
    sparkle(battle, hat->position());
    hat->removeSelf();
}

}  // namespace

void sendRabbitHat(GameEngine& battle, const RabbitHat& hat) {
    const Path way = hat.way ? *hat.way : battle.way.getClosedWay(hat.aim).way;
    int first = way.nearest(hat.aim);
    const bool isRoadTooShort = first + hat.count >= way.size();
    // Moves the start back so that the random indices stay on the road. With 100 points, a count
    // of 10 and the aim at point 95, it becomes 85, and the stops lie between 86 and 95. A road of
    // 12 points would give -3, so it starts at 0.
    if (isRoadTooShort) first = std::max(0, way.size() - hat.count - 5);
    std::vector<Vec2> stops;
    for (int i = 0; i < hat.count; ++i) {
        // Stops are drawn independently, so the hat may fly back and forth or visit a point twice.
        // They decide where the rabbits do damage and come from `battle.random`, unlike the sparks
        // and leaves.
        const Vec2 point = way.point(first + battle.random.integer(1, hat.count));
        stops.push_back(point + battle.random.scatter(15));
    }
    battle.scope.start(flyAlongRoad(battle, hat.from, std::move(stops), way, hat.damage));
}

}  // namespace ravel
