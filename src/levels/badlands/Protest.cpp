// The orcs are on strike, but they attack all the same, with placards and slogans. This doesn't
// affect the fight.
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/DealtTexts.h"
#include "levels/Stories.h"
#include "levels/badlands/Badlands.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

constexpr int REST = 90;  // ticks

/// The placard is behind the orc and above his head.
void addPlacard(GameUnit& man) {
    Random& visualRandom = man.battle.visualRandom;
    const std::string name =
        "images/small/plakat" + std::to_string(visualRandom.integer(1, 6)) + ".png";
    const auto placard = man.model->addAt<Image>(man.data.hartPoint - Vec2{0, 5},
                                                 man.battle.game.pictures.get(name));
    placard->name = "placard";
    placard->rotation = visualRandom.offset(-20, 20);
    placard->toBack();
}

Task shout(GameUnit& man, std::string slogan, DealtTexts& answers) {
    co_await say(&man, slogan);
    GameUnit* hero = firstHero(man.battle);
    if (hero && man.battle.visualRandom.chance(0.5)) say(hero, answers.next());
}

/// An argument of three lines: `man` says the first and the third, another orc says the second.
Task argue(GameUnit& man, std::string lines) {
    co_await say(&man, lines + "_1");
    const UnitQuery marchers{.isHarts = false, .count = 100};
    std::vector<GameUnit*> others = findUnits(man.battle, marchers);
    std::erase(others, &man);
    if (others.empty()) co_return;
    co_await say(man.battle.visualRandom.pick(others), lines + "_2");
    say(&man, lines + "_3");
}

/// Gives an orc who has just come a placard, and often something to say. Those who come within
/// three seconds after him get nothing.
Task march(GameEngine& battle) {
    DealtTexts slogans(battle, numbered("newOne7_story_say_", 12));
    DealtTexts answers(battle, numbered("newOne7_story_say_back_", 6));
    DealtTexts arguments(battle, numbered("newOne7_story_say_3g_", 3));
    while (true) {
        GameUnit* man = nullptr;  // the next orc who comes
        co_await battle.game.observer.heard(ENEMY_CREATED, [&man](GameUnit& created) {
            man = &created;
            return true;
        });
        addPlacard(*man);
        if (battle.visualRandom.chance(0.2)) {
            battle.scope.start(argue(*man, arguments.next()));
        } else if (battle.visualRandom.chance(0.5)) {
            battle.scope.start(shout(*man, slogans.next(), answers));
        }
        co_await ticks(REST);
    }
}

}  // namespace

void protest(GameEngine& battle, Scope& scope) {
    scope.start(march(battle));
    scope.start(
        tellAtStart(battle, {{.text = "newOne7_story_1", .anim = "HelpHero"},
                             {.text = "newOne7_story_2", .anim = "HelpKnight", .isLeft = false},
                             {.text = "newOne7_story_3", .anim = "HelpKnight", .isLeft = false}}));
}

}  // namespace ravel::levels
