/*
 * Stages a story with three travellers who each say a line and walk off after the opening
 * dialogue. Barks and the ending run beside it as separate tasks, and the story is finished only
 * once the ending has been told after a win.
 */
#include "battle/GameEngine.h"
#include "levels/Actor.h"
#include "levels/DealtTexts.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/SpiderWoods.h"

namespace ravel::levels {
namespace {

// Takes the actor by value, since the list in showCritics() is gone before the last critic leaves.
Task judgeAndLeave(const GameEngine& battle, Actor critic, int number) {
    // Staggers the critics: they speak after 30, 60 and 90 ticks.
    co_await ticks(30 * number);
    co_await critic.say("spiders_4_say_" + std::to_string(number));
    critic.leave({-50 - battle.game.screen.INDENT, 250}, 120);
}

Task showCritics(GameEngine& battle) {
    std::vector<Actor> critics;
    for (const Vec2 place : {Vec2{200, 250}, {180, 340}, {300, 240}})
        critics.emplace_back(battle, TRAVELLER, place).face(1);
    co_await tellAtStart(
        battle, {right("HelpPrinces", "spiders_4_pre_1"), left("HelpHero", "spiders_4_pre_2"),
                 right("HelpPrinces", "spiders_4_pre_3")});
    findPage(battle, 4);
    int number = 0;
    // Counts up before the call, so the numbers 1 to 3 match the text keys.
    for (const Actor& critic : critics) battle.scope.start(judgeAndLeave(battle, critic, ++number));
}

Task tellEnding(GameEngine& battle) {
    co_await tellAfterWin(
        battle, {right("HelpPrinces", "spiders_4_end_1"), left("HelpHero", "spiders_4_end_2"),
                 right("HelpPrincesHappy", "spiders_4_end_3")});
    finishStory(battle);
}

}  // namespace

void critics(GameEngine& battle, Scope& scope) {
    if (!isStoryDue(battle)) return;
    scope.start(showCritics(battle));
    scope.start(bark(
        battle,
        {.texts = numbered("spiders_4_sp_say_", 6), .type = TRAVELLER, .delay = 180, .rest = 300}));
    scope.start(tellEnding(battle));
}

}  // namespace ravel::levels
