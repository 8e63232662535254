/*
 * Starts the story of a battle as three tasks that run side by side: a conversation at the start,
 * remarks by units of type LADY during the battle, and a conversation after the win. The tasks
 * keep only a reference to the battle, so it must outlive them.
 */
#include "levels/DealtTexts.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/SpiderWoods.h"

namespace ravel::levels {
namespace {

Task tellAtTea(GameEngine& battle) {
    co_await tellAtStart(battle,
                         {right("HelpHero", "spiders_6_1"), left("HelpPrinces", "spiders_6_2"),
                          right("HelpHero", "spiders_6_3"), right("HelpHero", "spiders_6_4")});
    // The task waits for `tellAtStart`, so the page is found only when the conversation is over.
    findPage(battle, 7);
}

Task meetLadyLace(GameEngine& battle) {
    co_await tellAfterWin(
        battle,
        {right("SpiderBigWhite", "spiders_6_end_1"), left("HelpHero", "spiders_6_end_2"),
         right("HelpPrinces", "spiders_6_end_3"), left("HelpHero", "spiders_6_end_4"),
         right("SpiderBigWhite", "spiders_6_end_5"), left("HelpPrinces", "spiders_6_end_6"),
         right("SpiderBigWhite", "spiders_6_end_7"), left("HelpHero", "spiders_6_end_8"),
         right("SpiderBigWhite", "spiders_6_end_9"), left("HelpPrincesHappy", "spiders_6_end_10"),
         right("SpiderBigWhite", "spiders_6_end_11"), left("HelpPrinces", "spiders_6_end_12"),
         right("HelpHeroCool", "spiders_6_end_13"), left("HelpPrincesHappy", "spiders_6_end_14")});
    finishStory(battle);
}

}  // namespace

void teaTime(GameEngine& battle, Scope& scope) {
    // If no story is due, no task starts: nobody speaks, no page is found, and `finishStory` isn't
    // called from here.
    if (!isStoryDue(battle)) return;
    scope.start(tellAtTea(battle));
    scope.start(
        bark(battle,
             {.texts = numbered("spiders_6_rand_", 4), .type = LADY, .delay = 180, .rest = 300}));
    scope.start(meetLadyLace(battle));
}

}  // namespace ravel::levels
