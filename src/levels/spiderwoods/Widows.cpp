/*
 * Plays the scenes around a battle: three widows introduce themselves and walk off again, some
 * units of type WIDOW make remarks, and after the win a conversation leads to a scene with
 * Dunstan. The scenes are coroutines in which each `co_await` holds back the next step, while
 * whatever is started without it runs alongside.
 */
#include "battle/GameEngine.h"
#include "battle/hud/CutScene.h"
#include "levels/Actor.h"
#include "levels/DealtTexts.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/SpiderWoods.h"

namespace ravel::levels {
namespace {

// Takes the widow by value, since the coroutine goes on after the call and needs its own `Actor`.
Task walkHome(GameEngine& battle, Actor widow, int delay) {
    co_await ticks(delay);
    const float outside = GW + battle.game.screen.INDENT + battle.visualRandom.offset(50, 100);
    // Her height is read after the delay and kept, so she walks straight to the right.
    widow.leave({outside, widow.position().y}, 120);
}

Task showWidows(GameEngine& battle) {
    co_await tellAtStart(
        battle, {right("HelpPrinces", "spiders_2_start_1"), left("HelpHero", "spiders_2_start_2"),
                 left("HelpHeroHate", "spiders_2_start_3")});
    battle.cutScene().addRect();
    std::vector<Actor> widows;
    Random& random = battle.visualRandom;
    for (int i = 1; i <= 3; ++i) {
        const Vec2 start{GW + battle.game.screen.INDENT + random.offset(26, 125),
                         GH / 3 + random.offset(-100, 100)};
        // The widows stand 95 apart, one below the other: `i` = 1, 2 and 3 give heights of GH / 3
        // - 25, + 70 and + 165.
        const Vec2 place{GW - 250 + random.offset(1, 50),
                         GH / 3 - 120 + 95 * static_cast<float>(i)};
        widows.emplace_back(battle, WIDOW, start).runTo(place, 120);
    }
    // The runs above aren't awaited, so the widows come together. This wait is as long as their
    // runs, so nobody speaks before she has arrived.
    co_await ticks(120);
    for (int i = 0; i < 3; ++i) co_await widows[i].say("spiders_2_widow_" + std::to_string(i + 1));
    co_await say(firstHero(battle), "spiders_2_start_4");
    // The random part is smaller than the step of 20, so the widows leave in order, after about 21
    // to 30, 41 to 50 and 61 to 70 ticks.
    for (int i = 0; i < 3; ++i)
        battle.scope.start(walkHome(battle, widows[i], random.integer(1, 10) + 20 * (i + 1)));
    co_await ticks(120);
    battle.cutScene().hideRect();
    findPage(battle, 2);
}

/// Shows what has become of Sir Dunstan. The player sees this before the heroes know it.
Task showDunstan(GameEngine& battle) {
    const float edge = GW + battle.game.screen.INDENT_MIN;
    const float y = GH / 2 + 170;
    battle.cutScene().addRect();
    const Actor dunstan(battle, DUNSTAN, {edge + 30, y});
    co_await dunstan.runTo({edge - 130, y}, 120);
    co_await dunstan.say("spiders_2_end_ps_1");
    // This speaker is a point on the screen, not an `Actor`.
    co_await say(battle, Speaker(Vec2{edge - 200, GH / 2}), "spiders_2_end_ps_2");
    co_await dunstan.say("spiders_2_end_ps_3");
    co_await dunstan.leave({edge + 50, y}, 120);
    battle.cutScene().hideRect();
}

Task findSock(GameEngine& battle) {
    co_await won(battle);
    // Keeps the battle from ending until this task is over, so it must be taken before the first
    // wait after the win.
    const Token held = battle.holdEnd();
    co_await tell(battle, {right("HelpPrinces", "spiders_2_end_1"),
                           left("HelpHeroShocked", "spiders_2_end_2"),
                           right("HelpPrincesOmg", "spiders_2_end_3")});
    co_await showDunstan(battle);
    finishStory(battle);
}

}  // namespace

void widows(GameEngine& battle, Scope& scope) {
    if (!isStoryDue(battle)) return;
    scope.start(showWidows(battle));
    scope.start(bark(
        battle,
        {.texts = numbered("spiders_2_wid_say_", 5), .type = WIDOW, .delay = 240, .rest = 300}));
    scope.start(findSock(battle));
}

}  // namespace ravel::levels
