// Magic cards that summon helpers to the field for a while.
#include "battle/ai/States.h"
#include "battle/commands/Beams.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/RabbitHat.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "model/cards/CardDefinitions.h"
#include "services/constants/BattleRules.h"
#include "skills/Families.h"

namespace ravel {
namespace {

// The handlers for the helper cards return at once, and whatever takes time runs as a task on the
// battle's scope. The knight and the pandas are units of the player's team: they fade in, stay for
// a given number of ticks and fade out again, unless they die first. The rabbit hat creates no
// unit here and is passed on to its own command.
constexpr int FADING = 6;

GameUnit* summon(GameEngine& battle, int type, Vec2 place) {
    GameUnit* man = battle.createMan({.type = type, .team = TEAM_PLAYER, .position = place});
    // tweenFrom begins at the given alpha and runs to the model's own, so the helper fades in.
    if (man) battle.scope.tweenFrom(man->model, ticks(FADING), {.alpha = 0});
    return man;
}

Task vanish(GameUnit& man) {
    co_await man.battle.scope.tween(man.model, ticks(FADING), {.alpha = 0});
    // The helper can die while it fades, and a dead unit must not be deleted from here.
    if (!man.isDead) man.deleteIt();
}

// ---- the knight

void showLightning(GameEngine& battle, Vec2 feet) {
    callLightning(battle, feet);
    flashScreen(battle, {.alpha = 0.3F});
}

/// Hurts and stuns all enemies on the ground around `place`.
void strike(GameEngine& battle, Vec2 place, const Record& numbers) {
    const UnitQuery around{.centre = place,
                           .radius = numbers.get<float>("radius"),
                           .noFlying = true,
                           .noSpirits = true};
    const CastData stun{.time = numbers.get<int>("stun")};
    const auto damage = numbers.get<double>("damage");
    bigBumCommand(battle, around, [&](GameUnit& unit) {
        unit.addCast("StunElectric", stun);
        unit.haveDemage({.damage = damage});
    });
}

/// The knight stands still while he holds up his sword.
void raiseSword(GameUnit& man, int fromFrame) {
    man.addUrgentState(StayState(30));
    man.loadSkin("swordUp");
    man.mcGuy->setFrame(fromFrame);
}

/// Lightning strikes the enemies around the knight twice: when he comes and when he leaves.
Task strikeTwice(GameUnit& man, Vec2 place, Record numbers) {
    GameEngine& battle = man.battle;
    // Counted from the summoning. With a time of 100, the strikes fall at ticks 10 and 115 and the
    // knight is gone at 121. A time below 10 would make the second wait negative.
    const int time = numbers.get<int>("time");
    constexpr int ARRIVAL = 10;
    co_await ticks(ARRIVAL);
    strike(battle, place, numbers);
    co_await ticks(time - ARRIVAL);
    if (man.isDead) co_return;
    // The 30 ticks of standing still outlast the 21 that remain until he is gone (10 + 5 + 6), so
    // he doesn't walk off again.
    raiseSword(man, 1);
    co_await ticks(10);
    if (man.isDead) co_return;
    showLightning(battle, man.position());
    battle.effects.createEffect(*battle.mcBackContainer, "effDust", man.position());
    co_await ticks(5);
    // Centred on where the knight is now, which need not be `place` any more.
    strike(battle, man.position(), numbers);
    if (!man.isDead) co_await vanish(man);
}

void createKnight(GameEngine& battle, const Record& numbers, Vec2 place) {
    // This is just the picture. The harm follows 10 ticks later, in strikeTwice.
    showLightning(battle, place);
    const DefenderDefinition& defender =
        battle.game.cardDefinitions.defender(numbers.get<std::string>("card"));
    // Both levels count from 1 and both arrays from 0. Card level 3 reads entry 2; if that holds
    // 5, the knight is entry 4 of the units.
    const int towerLevel = defender.maxLevelArray.at(numbers.get<int>("level") - 1);
    GameUnit* man = summon(battle, defender.unitsArray.at(towerLevel - 1), place);
    raiseSword(*man, 15);
    // The task gets its own copy of the numbers, because it runs on after this function has
    // returned.
    battle.scope.start(strikeTwice(*man, place, numbers));
}

// ---- the others

Task stayFor(GameUnit& man, int time) {
    co_await ticks(time);
    if (!man.isDead) co_await vanish(man);
}

void createPanda(GameEngine& battle, const Record& numbers, Vec2 place) {
    for (int i = 1; i <= numbers.get<int>("count"); ++i) {
        // Sets the pandas on a diagonal through the place: -10, 20, 50 and so on in both x and y.
        const float aside = 30 * static_cast<float>(i) - 40;
        GameUnit* panda = summon(battle, numbers.get<int>("type"), place + Vec2{aside, aside});
        battle.scope.start(stayFor(*panda, numbers.get<int>("time")));
    }
}

void rabitHat(GameEngine& battle, const Record& numbers, Vec2 place) {
    // The hat starts at the edge of the field. If it started at the edge of a wide screen, it would
    // arrive late.
    const float start = place.x > GW / 2 ? GW + 100 : -100;
    // The hat comes in level with its aim, from the side that is nearer.
    sendRabbitHat(battle, {.from = {start, place.y},
                           .aim = place,
                           .count = numbers.get<int>("count"),
                           .damage = numbers.get<double>("damage")});
}

}  // namespace

void skills::addHelperCards(BattleKinds& kinds) {
    kinds.magic.add("CreateKnight", createKnight);
    kinds.magic.add("CreatePanda", createPanda);
    kinds.magic.add("RabitHat", rabitHat);
    // The preloads use the same keys as the handlers, so a renamed card must be changed in both.
    kinds.preloads["CreateKnight"] = {.units = {102, 104, 106}};
    kinds.preloads["CreatePanda"] = {.units = {37, 38, 39}};
    kinds.preloads["RabitHat"] = {.figures = {"Rabit"}};
}

}  // namespace ravel
