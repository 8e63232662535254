#include "animation/Rain.h"
#include "battle/FieldTouches.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Drones.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "levels/Actor.h"
#include "levels/UnitTypes.h"
#include "levels/darkislands/DarkIslands.h"
#include "model/EmitterWorld.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr Vec2 ROCK{929, 138};

void letItRain(GameEngine& battle, Scope& scope) {
    const auto sky = scope.own(battle.mcMenuContainer->add<Group>());
    sky->toBack();  // so that no rain falls on the buttons
    startRain(scope, battle.effects, battle.visualRandom, battle.game.screen, *sky,
              battle.mcBackContainer);
}

/// Sir Dunstan stands beside the captain for a while, and then guards the road.
Task keepCompany(GameEngine& battle) {
    constexpr Walk ON_GUARD{.isStayPoint = true, .isAgresiv = true};
    GameUnit& dunstan =
        *battle.createMan({.type = DUNSTAN_ON_GUARD, .team = TEAM_PLAYER, .position = {477, 284}});
    moveCommand(dunstan, {677, 284}, ON_GUARD);
    battle.cutScene().addRect();
    PinchZoom& zoom = battle.touches().zoom;
    co_await zoom.glideTo(battle.scope, {777, 234}, 2, ticks(10));
    co_await ticks(120);
    for (const char* line : {"dl_1_st_1", "dl_1_st_2", "dl_1_st_3", "dl_1_st_4"})
        co_await say(&dunstan, line);
    moveCommand(dunstan, {159, 520}, ON_GUARD);
    co_await zoom.glideTo(battle.scope, SCREEN_CENTRE, 0, ticks(30));
    battle.cutScene().hideRect();
}

Task dieAndVanish(GameEngine& battle, Ref<BoneSprite> elf) {
    co_await ticks(20);
    const UnitDefinition& data = battle.game.roster.getData(DUSK_ELF);
    for (int splash = 0; splash < 3; ++splash) {
        AddBlood(battle, data.unitType)
            .newR(elf->position() + data.hartPoint, 1, battle.visualRandom.offset(-20, 20));
    }
    elf->setSequence(ANIM_DEATH);
    co_await clipEnd(elf);
    elf->removeSelf();
}

/// The captain gets up, kills the elf and calls a drone that attacks enemies.
Task fightAgain(GameEngine& battle, Ref<BoneSprite> captain, Ref<BoneSprite> elf) {
    const auto showDust = [&] {
        battle.effects.createEffect(*battle.mcUnitsContainer, "effNinjaDust",
                                    captain->position() + Vec2{0, 2});
    };
    showDust();
    captain->setPosition(elf->position() + Vec2{-70, 1});
    showDust();
    captain->playOnce("shotGun");
    say(battle, Speaker(captain), "dl_1_end_2");
    battle.scope.start(dieAndVanish(battle, elf));
    co_await clipEnd(captain);
    captain->playOnce("phone");
    co_await ticks(50);
    createDrone(battle,
                {.from = captain->position(), .count = 100, .damage = 300, .team = TEAM_PLAYER});
}

/// In the last wave an elf laughs at the princess's crown. This makes the captain fight again.
Task laughAtCrown(GameEngine& battle, Ref<BoneSprite> captain) {
    co_await lastWaveStarts(battle);
    co_await ticks(150);
    const Vec2 outside{GW + battle.game.screen.INDENT + 30, 326};
    const Actor elf(battle, DUSK_ELF, outside);
    co_await elf.runTo({939, outside.y}, 120);
    co_await elf.say("dl_1_end_1");
    co_await fightAgain(battle, captain, elf.figure);
}

}  // namespace

void captainsGrief(GameEngine& battle, Scope& scope) {
    // The captain grieves for the princess. He is only a figure and takes no part in the battle.
    const auto captain = battle.scope.own(battle.effects.createAnim(
        *battle.mcUnitsContainer, battle.game.roster.getData(FANFARE).skin, ROCK, "knees"));
    // The figure wears the same gear as the player's own hero Captain Fanfare.
    if (const HeroSetup* hero = battle.setup.getHeroByUnit(FANFARE))
        wear(emitterWorld(battle.game, scope, *battle.mcEffectsContainer), *captain, hero->outfit);
    letItRain(battle, scope);
    scope.start(keepCompany(battle));
    scope.start(laughAtCrown(battle, captain));
}

}  // namespace ravel::levels
