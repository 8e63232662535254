/*
 * Runs a brewery that throws bottles at fighters of both teams and calls out slogans. Three tasks
 * run side by side: one announces the opening, one advertises and one throws. Whatever affects the
 * fight, such as targets and the time between throws, draws from `random`; what is only seen or
 * heard draws from `visualRandom`.
 */
#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/badlands/Badlands.h"

namespace ravel::levels {
namespace {

constexpr Vec2 BREWERY{863, 507}, ROOF{863, 422}, CHIMNEY{878, 375};
constexpr int SLOGAN_PERIOD = 900, BOTTLE_PERIOD = 360;  // ticks

// Multiplies before it divides, because in whole numbers 80 / 100 would be 0. A period of 360
// ticks becomes 288 to 432.
int roughly(int time, Random& random) { return time * random.integer(80, 120) / 100; }

/// The player's soldiers are sick for one second, enemies are stunned for four. Flying units aren't
/// affected.
void makeSickOrStun(GameUnit& man) {
    if (man.isFlying) return;
    if (man.team == TEAM_PLAYER) {
        man.addCast("Vomiting", {.time = 30});
    } else {
        man.addCast("Stun", {.time = 120});
    }
}

Vec2 pickTarget(GameEngine& battle) {
    const auto units = findUnits(battle, {.centre = SCREEN_CENTRE,
                                          .radius = GW,
                                          .team = UnitQuery::EVERYBODY,
                                          .order = UnitOrder::Shuffled,
                                          .count = 100});
    // With no units on the field the chance isn't drawn at all, and the bottle goes to a random
    // point around the centre.
    const bool isAimed = !units.empty() && battle.random.chance(0.5);
    if (isAimed) return units.front()->position();
    return SCREEN_CENTRE + battle.random.scatter(200);
}

// The target is a fixed point, so a unit that walks on during the flight can escape the blow.
Task throwBottle(GameEngine& battle, Vec2 target) {
    const auto bottle = battle.scope.own(
        battle.effects.createAnimation(*battle.mcEffectsContainer, "arrows/FrogBottle", BREWERY));
    // The spin ends two ticks before the 30-tick flight, so it is over when the bottle is removed.
    battle.scope.tween(bottle, ticks(28), {.rotation = 180 + battle.visualRandom.offset(1, 360)});
    co_await upDownMove(battle.scope, bottle, target, 30,
                        {.isScale = true, .scale = 1, .coef = 0.005F});
    bigBumCommand(battle,
                  {.centre = target, .radius = 80, .team = UnitQuery::EVERYBODY, .count = 100},
                  makeSickOrStun);
    battle.effects.createEffect(*battle.mcBackContainer, "effDust", target,
                                {.facing = battle.visualRandom.sign()});
    AddBlood(battle, UnitType::ORK).squash(target);
    bottle->removeSelf();
}

Task deliver(GameEngine& battle) {
    co_await ticks(BOTTLE_PERIOD);
    while (true) {
        // Not awaited, so the pause counts from the throw and not from the landing.
        battle.scope.start(throwBottle(battle, pickTarget(battle)));
        co_await ticks(roughly(BOTTLE_PERIOD, battle.random));
    }
}

Task advertise(GameEngine& battle) {
    co_await ticks(SLOGAN_PERIOD);
    while (true) {
        const std::string number = std::to_string(battle.visualRandom.integer(1, 4));
        say(battle, Speaker(ROOF), "storyLevelO_3_brevery_" + number);
        co_await ticks(roughly(SLOGAN_PERIOD, battle.visualRandom));
    }
}

Task announceOpening(GameEngine& battle) {
    co_await ticks(60);
    say(battle, Speaker(ROOF), "storyLevelO_3_2");
}

}  // namespace

void brewery(GameEngine& battle, Scope& scope) {
    scope.own(
        battle.effects.createAnimation(*battle.mcEffectsContainer, "anim/SmokeBrevery", CHIMNEY));
    scope.start(announceOpening(battle));
    scope.start(advertise(battle));
    scope.start(deliver(battle));
}

}  // namespace ravel::levels
