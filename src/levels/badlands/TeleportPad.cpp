#include "battle/commands/Abductions.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Drones.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/UnitTypes.h"
#include "levels/badlands/Badlands.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr Vec2 PAD{552, 341}, GUARD_DOG{708, 183}, EXIT{900, 310};
constexpr float PAD_RADIUS = 50;
constexpr int CHARGING_TIME = 150;

void showJump(GameEngine& battle, Vec2 place) {
    battle.playSound("sndTp");
    battle.createEffect("manEffects/TPEffect", place);
}

Ref<BoneSprite> addDog(GameEngine& battle, Vec2 place) {
    const auto dog =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Dog", place));
    dog->xScale *= -1;
    return dog;
}

/// The dog twitches and gives off sparks after a teleport.
Task shakeDog(GameEngine& battle, Ref<BoneSprite> dog, int time) {
    for (int change = 0; change < time / 2; ++change) {
        twitch(*dog, change % 2 == 0);
        const float scale = 0.5F + static_cast<float>(battle.visualRandom.real()) / 2;
        battle.createEffect("effEll", dog->position() - Vec2{0, 15},
                            {.scale = scale, .rotation = battle.visualRandom.offset(1, 360)});
        battle.playSound("sndLight");
        co_await ticks(2);
    }
}

// ---- the dog at the exit

Task burstDog(GameEngine& battle, Ref<BoneSprite> dog) {
    battle.scope.start(shakeDog(battle, dog, 20));
    co_await ticks(30);
    AddBlood(battle, UnitType::NONE).add(dog->position());
    dog->removeSelf();
}

/// Called after the pad has taken an enemy: the dog attacks one of the player's units in one of
/// three ways. For `findUnit`, these are the enemies of TEAM_ENEMY.
void attackPlayersUnit(GameEngine& battle) {
    const GameUnit* target = findUnit(battle, {.centre = SCREEN_CENTRE,
                                               .radius = GW,
                                               .team = TEAM_ENEMY,
                                               .order = UnitOrder::Shuffled,
                                               .count = 1});
    if (!target) return;
    switch (battle.random.integer(1, 3)) {
        case 1:
            launchDog(battle, target->getNextPosition(60), [&battle](Vec2 place) {
                const UnitQuery near{.centre = place, .radius = 50, .team = UnitQuery::EVERYBODY};
                bigBumCommand(battle, near, [](GameUnit& man) { man.haveDemage({.damage = 200}); });
            });
            break;
        case 2: droneDogKill(*target); break;
        default:
            createDroneDog(
                battle,
                {.point = target->position(), .type = DOG, .team = TEAM_ENEMY, .time = 150});
    }
}

/// At the exit, a dog comes out in place of the unit that stepped on the pad. It bursts. But if the
/// unit was an enemy, a drone takes the dog away, and then one of the player's units is attacked.
Task sendDogOut(GameEngine& battle, bool wasEnemy) {
    co_await ticks(60);
    const auto dog = addDog(battle, EXIT);
    showJump(battle, EXIT - Vec2{0, 20});
    if (!wasEnemy) {
        co_await burstDog(battle, dog);
        co_return;
    }
    droneCarryOff(battle, dog);
    co_await ticks(150);
    attackPlayersUnit(battle);
}

// ----

/// Waits until the pad is charged, then takes the first unit that steps on it, unless that is a
/// hero. While a hero stands on the pad, the search may find only him, so other units on the pad
/// may be spared, too.
Task guardPad(GameEngine& battle) {
    const auto dog = addDog(battle, GUARD_DOG);
    const UnitQuery onPad{.centre = PAD,
                          .radius = PAD_RADIUS,
                          .team = UnitQuery::EVERYBODY,
                          .isHarts = false,
                          .count = 1};
    while (true) {
        co_await ticks(CHARGING_TIME);
        GameUnit* man = nullptr;
        co_await until([&] {
            man = findUnit(battle, onPad);
            return man && !man->isHero;
        });
        showJump(battle, {man->position().x, man->hartPoint().y});
        battle.scope.start(shakeDog(battle, dog, 30));
        battle.scope.start(sendDogOut(battle, man->team != TEAM_PLAYER));
        man->deleteIt();
    }
}

/// At the start of the first wave, drones put five orcs on the road.
Task dropOrcs(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    for (int orc = 1; orc <= 5; ++orc) {
        const Vec2 offset = battle.random.scatter(200);
        const auto [road, point] =
            battle.way.getClosedWay(SCREEN_CENTRE + Vec2{-200, 200} + offset);
        battle.scope.after(ticks(5 * orc), [&battle, place = road.point(point)] {
            createDroneDog(battle, {.point = place,
                                    .type = SMALL_ORC,
                                    .team = TEAM_ENEMY,
                                    .time = 0,
                                    .isOnRoad = true});
        });
    }
}

}  // namespace

void teleportPad(GameEngine& battle, Scope& scope) {
    scope.own(battle.effects.createAnimation(*battle.mcBackContainer, "anim/TpPad", PAD));
    scope.start(guardPad(battle));
    scope.start(dropOrcs(battle));
}

}  // namespace ravel::levels
