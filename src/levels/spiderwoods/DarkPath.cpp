/*
 * Tells a dialogue at the start, hands out two pages and then lets soldiers whisper during the
 * battle. A second task waits for the win to finish the story, so it does not depend on how far
 * the whispering has got.
 */
#include "battle/GameEngine.h"
#include "battle/commands/UnitQueries.h"
#include "levels/DealtTexts.h"
#include "levels/spiderwoods/SpiderWoods.h"

namespace ravel::levels {
namespace {

Task tellAndWhisper(GameEngine& battle) {
    co_await tellAtStart(
        battle, {left("HelpHero", "spiders_5_1"), right("HelpPrinces", "spiders_5_2"),
                 left("HelpHeroCool", "spiders_5_3"), right("HelpPrincesHappy", "spiders_5_4")});
    findPage(battle, 5);
    findPage(battle, 6);
    co_await chatter(battle, numbered("spiders_5_rand_", 3), ticks(900), [&battle] {
        // Searched anew at each call, as soldiers come and die; null means that nobody can speak.
        const std::vector<GameUnit*> soldiers =
            findUnits(battle, {.centre = SCREEN_CENTRE, .radius = GW, .isFriend = true});
        return soldiers.empty() ? nullptr : battle.visualRandom.pick(soldiers);
    });
}

Task finishAfterWin(GameEngine& battle) {
    co_await won(battle);
    finishStory(battle);
}

}  // namespace

void darkPath(GameEngine& battle, Scope& scope) {
    if (!isStoryDue(battle)) return;
    scope.start(tellAndWhisper(battle));
    scope.start(finishAfterWin(battle));
}

}  // namespace ravel::levels
