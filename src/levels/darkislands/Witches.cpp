#include "battle/Waves.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/BossBlows.h"
#include "levels/Stories.h"
#include "levels/UnitTypes.h"
#include "levels/darkislands/DarkIslands.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr Vec2 QUEEN{710, 264};
constexpr std::array WITCHES{Vec2{628, 109}, Vec2{864, 149}};
constexpr int ROOTED_TIME = 90;  // ticks

/// Shows a warning ring at `place`, then roots a unit that stands there, whichever side it is on.
Task rootUnitAt(GameEngine& battle, Vec2 place) {
    {
        const Token mark = markDanger(battle, place);
        co_await ticks(90);
    }
    if (GameUnit* man = findUnit(
            battle,
            {.centre = place, .radius = 30, .team = UnitQuery::EVERYBODY, .isHarts = false}))
        man->addCast("Stun", {.time = ROOTED_TIME});
    growRoots(battle, place, ROOTED_TIME);
}

Task curseTwoUnits(GameEngine& battle) {
    co_await ticks(17);
    const UnitQuery anybody{.isFriend = true, .order = UnitOrder::Shuffled, .count = 2};
    for (const GameUnit* man : findUnits(battle, anybody))
        battle.scope.start(rootUnitAt(battle, man->position()));
}

/// The witches root two units at a time, and more often with each wave.
Task castCurses(GameEngine& battle, std::array<Ref<BoneSprite>, 2> witches) {
    int rest = 0;  // ticks between two curses
    Scope listening(battle.scope);
    battle.game.observer.addEventListener(listening, START_WAVE, [&rest](const WaveStart& start) {
        rest = 150 + 120 * (start.waveCount - start.wave);
    });
    co_await waveStarts(battle, 1);
    co_await ticks(300);
    while (true) {
        for (const auto& witch : witches) witch->playOnce(ANIM_CAST);
        battle.scope.start(curseTwoUnits(battle));
        co_await ticks(rest);
    }
}

/// Sends the queen's brother one wave before the last. His death wins the battle.
Task sendBrother(GameEngine& battle, Ref<BoneSprite> queen) {
    co_await waveStarts(battle, battle.waves().waveCount() - 1);
    sendGiant(battle, QUEENS_BROTHER, 1);
    showTeleport(battle, queen->position());
    queen->removeSelf();
}

}  // namespace

void witches(GameEngine& battle, Scope& scope) {
    const auto addWitch = [&battle](Vec2 place) {
        const auto witch = battle.scope.own(
            battle.effects.createAnim(*battle.mcUnitsContainer, "Dl_witch", place));
        witch->xScale *= -1;
        return witch;
    };
    scope.start(castCurses(battle, {addWitch(WITCHES[0]), addWitch(WITCHES[1])}));
    scope.start(sendBrother(battle, addQueen(battle, QUEEN)));
    scope.start(
        tellAtStart(battle, {right("HelpKnightSorry", "dl_7_1"), left("HelpHeroCool", "dl_7_2"),
                             right("HelpKnightHate", "dl_7_3"), left("HelpHeroCool", "dl_7_4")}));
}

}  // namespace ravel::levels
