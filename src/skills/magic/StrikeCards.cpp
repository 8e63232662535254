// Magic cards that strike from the sky: arrows, lightning, poison, rabbits.
#include "battle/commands/Bolts.h"
#include "battle/commands/Flights.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/RabbitFeast.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// Most handlers here roll a landing point and a delay for each missile and start it separately, so
// that the hits are spread over time; the poison works at once. Arrows and rabbits hurt whoever is
// near the landing point when they come down, not a unit chosen beforehand. Rolls that affect the
// outcome use battle.random, and those that change just the picture use visualRandom, so the two
// sequences stay independent.
constexpr int FLIGHT = 30;  ///< ticks for which arrows and rabbits are in the air

/// An x position outside the screen, beyond the edge that is nearer to `x`.
float xOutside(const GameEngine& battle, float x, float distance) {
    const ScreenGeometry& screen = battle.game.screen;
    // The half is judged by the width of the field, but the edge is that of the screen, so the
    // start is out of sight on a wide screen too.
    return x > GW / 2 ? screen.right() + distance : screen.left() - distance;
}

// ---- arrows

struct ArrowRain {
    double damage;
    float radius;  ///< how far from its landing point an arrow hits an enemy
};

Task shootArrow(GameEngine& battle, GameUnit* target, Vec2 place, ArrowRain rain, int delay) {
    co_await ticks(delay);
    // Worked out after the delay, so the lead fits the moment of the shot. A target at (400, 300)
    // with its hartPoint at (400, 280), expected at (430, 300) after the flight, gives (430, 280).
    const Vec2 aim =
        target ? target->getNextPosition(FLIGHT) + target->hartPoint() - target->position() : place;
    // An arrow with a target strays little, while one without is spread widely around the place.
    const Vec2 landing = aim + battle.random.scatter(target ? 5 : 50);
    const float x = xOutside(battle, landing.x, battle.visualRandom.offset(1, 100));
    const float y = GH / 2 + battle.visualRandom.offset(-300, 300);
    const Ref<Sprite> arrow = battle.scope.own(
        battle.effects.createAnimation(*battle.mcEffectsContainer, "arrows/Arrow", {x, y},
                                       {.facing = landing.x > GW / 2 ? -1 : 1}));
    co_await upDownMove(battle.scope, arrow, landing, FLIGHT,
                        {.isRotate = true, .isScale = true, .scale = 0.75F, .coef = 0.005F});
    // The count of 1 lets an arrow hurt a single enemy, even if several stand within the radius.
    const bool isHit =
        bigBumCommand(battle, {.centre = landing, .radius = rain.radius, .count = 1},
                      [rain](GameUnit& unit) { unit.haveDemage({.damage = rain.damage}); });
    if (isHit) co_return arrow->removeSelf();
    // An arrow that hit nobody isn't removed here: its animation stops and it is handed on as a
    // fallen object.
    arrow->pause();
    createFallObject(battle, arrow);
}

void arrowFall(GameEngine& battle, const Record& numbers, Vec2 place) {
    const ArrowRain rain{numbers.get<double>("damage"), numbers.get<float>("radius")};
    // Searched once for the whole rain. Several arrows may pick the same enemy, and if nobody is
    // in range they all fall around the place.
    const std::vector<GameUnit*> targets =
        findUnits(battle, {.centre = place, .radius = numbers.get<float>("range"), .count = 100});
    for (int left = numbers.get<int>("count"); left > 0; --left) {
        GameUnit* target = targets.empty() ? nullptr : battle.random.pick(targets);
        const int delay = battle.random.integer(1, 30);
        battle.scope.start(shootArrow(battle, target, place, rain, delay));
    }
}

// ---- lightning

Bolt readBolt(const Record& numbers) {
    // Leaves the sounds unset. The callers add them: one for the bolt itself, the other for its
    // hit.
    return {.damage = numbers.get<double>("damage"),
            .stun = numbers.get<int>("stun"),
            .radius = numbers.get<float>("radius")};
}

void lightFall(GameEngine& battle, const Record& numbers, Vec2 place) {
    Bolt bolt = readBolt(numbers);
    bolt.sound = THUNDER;
    showBolt(battle, place, bolt);
    // The bolt is shown first and strikes 5 ticks later. It is captured by value, because the
    // local one is gone by then.
    battle.scope.after(ticks(5), [&battle, place, bolt] {
        strikeBolt(battle, place, bolt);
        flashScreen(battle, {.alpha = 0.3F, .hold = 200, .fadeOut = 300});
    });
}

void massLight(GameEngine& battle, const Record& numbers, Vec2) {
    flashScreen(battle,
                {.alpha = 0.4F, .fadeIn = 600, .hold = 1000, .fadeOut = 600, .color = BLACK});
    shaker(battle);
    Bolt bolt = readBolt(numbers);
    bolt.hitSound = THUNDER;
    const std::vector<GameUnit*> enemies = findUnits(battle, {});
    Random& random = battle.random;
    for (int left = numbers.get<int>("count"); left > 0; --left) {
        const GameUnit* target = enemies.empty() ? nullptr : random.pick(enemies);
        // These rolls are separate statements because C++ doesn't fix the order in which arguments
        // are evaluated. Inside the call, the sequence of random numbers could depend on the
        // compiler.
        const float x = random.offset(1, static_cast<int>(GW));
        const float y = random.offset(1, static_cast<int>(GH));
        const int delay = random.integer(1, 60);
        throwBolt(battle, target, {x, y}, bolt, delay);
    }
}

// ---- poison

void massPoison(GameEngine& battle, const Record& numbers, Vec2) {
    const auto damage = numbers.get<double>("damage");
    const CastData poison{.time = numbers.get<int>("time"),
                          .perDamage = numbers.get<double>("perDamage")};
    // The query names no place or radius, and the handler ignores the place it is given.
    bigBumCommand(battle, {}, [&](GameUnit& unit) {
        unit.addCast("Poison", poison);
        unit.haveDemage({.damage = damage});
    });
    flashScreen(battle, {.alpha = 0.5F, .fadeOut = 300, .color = Color::hex(0x78c040)});
}

// ---- rabbits

struct RabbitRain {
    double damage;
    float radius;
};

void burst(GameEngine& battle, Vec2 place, RabbitRain rain) {
    popBlast(battle, place);
    bigBumCommand(battle, {.centre = place, .radius = rain.radius}, [rain](GameUnit& unit) {
        if (unit.isFlying) return;
        unit.haveDemage({.damage = rain.damage});
        // Must come after the damage, so that it also catches the units that this burst has just
        // finished.
        if (isFinished(unit)) feedToRabbits(unit);
    });
}

Task throwRabbit(GameEngine& battle, Vec2 landing, RabbitRain rain, int delay) {
    co_await ticks(delay);
    Scope& scope = battle.scope;
    // The direction of flight: -1 for a rabbit that comes from the right. It also mirrors the
    // picture and turns the spin and the hop the same way.
    const float side = landing.x > GW / 2 ? -1 : 1;
    const Ref<BoneSprite> rabbit = scope.own(battle.effects.createAnim(
        *battle.mcEffectsContainer, "Rabit", {xOutside(battle, landing.x, 100), landing.y}));
    rabbit->setPartVisible("Shadow", false);
    rabbit->xScale *= side;
    // Not awaited, so the rabbit spins while it flies. The spin is longer than the flight of 30
    // ticks, so it doesn't stop before the landing.
    scope.tween(rabbit, ticks(58), {.rotation = 720 * side + battle.visualRandom.offset(1, 360)});
    co_await upDownMove(scope, rabbit, landing, FLIGHT, {.coef = 0.005F});
    const bool bouncesOnce = battle.random.chance(0.2);
    if (bouncesOnce) {
        // The first spin still has 28 ticks to run here. Without this, two tweens would change the
        // rotation at once.
        rabbit->stopTweens();
        scope.tween(rabbit, ticks(28), {.rotation = 1080 * side});
        const Vec2 hop{(30 + battle.random.offset(1, 30)) * side, 0};
        co_await upDownMove(scope, rabbit, landing + hop, FLIGHT, {.coef = 0.005F});
    }
    // Uses the rabbit's position and not `landing`, because a hop has moved it. A rabbit that
    // bounces does no harm where it first touches the ground.
    burst(battle, rabbit->position(), rain);
    rabbit->removeSelf();
}

void rabitFall(GameEngine& battle, const Record& numbers, Vec2 place) {
    battle.playSound("magic_rabbits");
    const RabbitRain rain{numbers.get<double>("damage"), numbers.get<float>("radius")};
    for (int left = numbers.get<int>("count"); left > 0; --left) {
        const Vec2 landing = place + battle.random.scatter(30);
        // With the flight, the last rabbit lands about 90 ticks after the card is played, or 120
        // if it bounces.
        const int delay = battle.random.integer(1, 60);
        battle.scope.start(throwRabbit(battle, landing, rain, delay));
    }
}

}  // namespace

void skills::addStrikeCards(BattleKinds& kinds) {
    kinds.magic.add("ArrowFall", arrowFall);
    kinds.magic.add("LightFall", lightFall);
    kinds.magic.add("MassLight", massLight);
    kinds.magic.add("MassPoison", massPoison);
    kinds.magic.add("RabitFall", rabitFall);
    kinds.preloads["RabitFall"] = {.figures = {"Rabit"}};
}

}  // namespace ravel
