/*
 * Tells a story in three tasks that wait for different moments of the same battle: the first wave,
 * the third wave and the win. The last one ends the story, after a crowd has run across the
 * screen.
 */
#include "battle/GameEngine.h"
#include "levels/Actor.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/SpiderWoods.h"

namespace ravel::levels {
namespace {

// In ticks. Both the runs and the wait for their end use it, so they can't drift apart.
constexpr int RUN_TIME = 360;

Task tellFirstWave(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    co_await ticks(150);
    co_await tellInPause(
        battle, {right("HelpHeroHate", "spiders_1_1"), left("HelpPrinces", "spiders_1_2"),
                 right("HelpHeroShocked", "spiders_1_3"), right("HelpHeroCool", "spiders_1_4"),
                 left("HelpPrinces", "spiders_1_5"), left("HelpPrincesOmg", "spiders_1_6")});
}

Task findWool(GameEngine& battle) {
    co_await tellAtWave(
        battle, 3, {right("HelpHero", "spiders_1_mid_1"), right("HelpHero", "spiders_1_mid_2")});
    findPage(battle, 1);
}

// Sends one unit from beyond the right edge to beyond the left edge. Start and end heights are
// random, so the paths differ, but each run takes RUN_TIME. It doesn't wait for the run, so many
// calls in a row make a crowd.
void runPast(GameEngine& battle, int type) {
    const float aside = battle.game.screen.INDENT;
    Random& random = battle.visualRandom;
    const Vec2 start{GW + aside + random.offset(26, 125), GH / 2 + random.offset(-100, 100)};
    const Vec2 end{-aside - random.offset(50, 100), GH / 2 + random.offset(-100, 100)};
    Actor(battle, type, start).leave(end, RUN_TIME);
}

/// After the win Tamsin runs past with her sheep, to save their wool from the spiders.
Task showSheep(GameEngine& battle) {
    co_await won(battle);
    const Token held = battle.holdEnd();
    co_await tell(battle,
                  {left("HelpHero", "spiders_1_end_1"), right("HelpPrinces", "spiders_1_end_2"),
                   left("HelpHero", "spiders_1_end_3"), right("HelpPrinces", "spiders_1_end_4")});
    runPast(battle, TAMSIN);
    for (int sheep = 0; sheep < 10; ++sheep) runPast(battle, SHEEP);
    // The time is counted from here, while the hero is still speaking. If his line takes 100
    // ticks, the wait below lasts another 260; if it takes 400, there is nothing left to wait for.
    const Handle everybodyGone = battle.scope.after(ticks(RUN_TIME), [] {});
    co_await tell(battle, {left("HelpHero", "spiders_1_end_5")});
    co_await everybodyGone;
    finishStory(battle);
}

}  // namespace

void woolTrail(GameEngine& battle, Scope& scope) {
    if (!isStoryDue(battle)) return;
    scope.start(tellFirstWave(battle));
    scope.start(findWool(battle));
    scope.start(showSheep(battle));
}

}  // namespace ravel::levels
