// The last wave of the first island: heads of a crew fly onto the field, and behind them comes
// Tamsin, who reads while she fights.
#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "levels/Stories.h"
#include "levels/UnitTypes.h"
#include "levels/islands/Islands.h"
#include "services/constants/UnitType.h"

namespace ravel::levels {
namespace {

// When the last wave starts, playLastWave() launches all heads and splashes at once, and each task
// then sleeps for its own delay, so they arrive one after another without a central clock. With
// every head go four splashes whose delays are drawn from the same range. Shouts accompany them
// until Tamsin enters, and a dialogue started by readerArrives() waits for the same wave on its
// own.
constexpr std::array CREW{"Octopus", "OrkSmall", "OrkArmored", "Turtle", "FrogMage"};
// ARRIVAL lies just after the latest possible start of the last head: 192 + 15 = 207 ticks.
constexpr int HEADS = 12, ARRIVAL = 210;

/// Returns after what time head number `head` flies in. Later heads come later, at slightly random
/// times.
Duration delayOf(GameEngine& battle, int head) {
    // The division comes last and drops the half: the fixed part is 0 for head 1, 17 for head 2
    // and 192 for head 12. Steps of at least 17 exceed the random spread of 14, so the heads keep
    // their order.
    return ticks(battle.visualRandom.integer(1, 15) + 35 * (head - 1) / 2);
}

Task throwHead(GameEngine& battle, int number) {
    Random& random = battle.visualRandom;
    co_await delayOf(battle, number);
    // Later heads land farther left, from 40 to 480 inside the right edge. As each starts 480 to
    // the right of its landing point, even the twelfth begins no farther in than the edge.
    const Vec2 landing{battle.game.screen.right() - 40.F * static_cast<float>(number),
                       GH / 2 + random.offset(-30, 30)};
    const auto head =
        battle.scope.own(getManPart(battle, *battle.mcEffectsContainer, random.pick(CREW), "Head"));
    head->setPosition({landing.x + 480, GH / 2});
    // Read before the flight, which changes the scale; the peak is then 1.4 times the head's own
    // size.
    const float size = head->yScale;
    // Not awaited: the head spins while it flies, and the spin ends 2 ticks before the landing.
    battle.scope.tween(head, ticks(28), {.rotation = -180 - random.offset(1, 360)});
    flyingShadow(battle.scope, *battle.mcBackContainer, head->position(), landing, 30, 8);
    co_await upDownMoveNew(battle.scope, head, landing, 30,
                           {.maxScale = 1.4F * size, .height = 0.5F});
    const AddBlood blood(battle, UnitType::SEA);
    for (int stain = 0; stain < 3; ++stain)
        blood.newBot(landing + Vec2{random.offset(-10, 10), 10 + random.offset(1, 10)});
    co_await ticks(60);
    co_await battle.scope.tween(head, ticks(30), {.alpha = 0.1F});
    head->removeSelf();
}

/// Shows blood at the right edge of the screen, as if there were a fight just outside.
Task splash(GameEngine& battle, int number) {
    Random& random = battle.visualRandom;
    co_await delayOf(battle, number);
    // Moves from 44 outside the edge for number 1 to the edge itself for number 12, so the fight
    // seems to draw nearer.
    const Vec2 place{battle.game.screen.right() + 48 - 4.F * static_cast<float>(number), GH / 2};
    const Vec2 feet = place + random.scatter(30);
    const AddBlood blood(battle, UnitType::SEA);
    blood.newR(feet - Vec2{0, 15}, -1, random.offset(-10, 20));
    blood.newBot(feet - Vec2{70, 0});
}

void bringTamsin(GameEngine& battle) {
    // She is created 30 outside the screen, so that she walks into view instead of appearing on
    // the field.
    const Vec2 edge{battle.game.screen.right() + 30, GH / 2};
    GameUnit& tamsin = *battle.createMan({.type = TAMSIN, .team = TEAM_PLAYER, .position = edge});
    tamsin.addUrgentState(MoveHeroState(tamsin, {812, GH / 2}, {.isStayPoint = true}));
    tamsin.addUrgentState(MoveHeroState(tamsin, {712, GH / 2}, {.isAgresiv = true}), false);
}

Task playLastWave(GameEngine& battle) {
    co_await lastWaveStarts(battle);
    for (int number = 1; number <= HEADS; ++number) {
        battle.scope.start(throwHead(battle, number));
        for (int i = 0; i < 4; ++i) battle.scope.start(splash(battle, number));
    }
    // A scope of its own ties the shouts to this coroutine: they end when it does, right after
    // Tamsin is brought in.
    Scope calls(battle.scope);
    calls.start(bark(battle, {.texts = {"Islends1_story_end_No_1", "Islends1_story_end_No_2",
                                        "Islends1_story_end_No_3", "Islends1_story_end_No_4",
                                        "Islends1_story_end_No_5", "Islends1_story_end_No_6"},
                              .delay = 30,
                              .rest = 0}));
    co_await ticks(ARRIVAL);
    bringTamsin(battle);
}

}  // namespace

void readerArrives(GameEngine& battle, Scope& scope) {
    scope.start(playLastWave(battle));
    scope.start(tellAtWave(battle, battle.waves().waveCount(),
                           {left("HelpHero", "Islends1_story_waveLast_1"),
                            {.text = "Islends1_story_waveLast_2"},
                            right("HelpPtulFu", "Islends1_story_waveLast_3")}));
}

}  // namespace ravel::levels
