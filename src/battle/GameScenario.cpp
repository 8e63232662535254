/*
 * Sets the stage when a level begins: heroes stand in a circle near the road, level scripts start,
 * and exits get flags and a light. `startLevel` runs the immediate steps first, then starts
 * coroutines on the battle's scope that sleep until the first wave or the win. Both the drawn
 * marks and the positions given to other code come from `exitOf`, so they agree on each screen
 * shape.
 */
#include "battle/GameScenario.h"

#include "battle/BattleKinds.h"
#include "battle/GameEngine.h"
#include "battle/LevelLoader.h"
#include "battle/Waves.h"
#include "battle/heroes/HeroManager.h"
#include "engine/Shape.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "services/constants/NewGame.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// The places are either empty or one for each selected hero, so the index fits both lists.
void addHeroes(GameEngine& battle) {
    const std::vector<Vec2> places = heroStartPlaces(battle);
    for (std::size_t i = 0; i < places.size(); ++i)
        battle.heroes().addHero(battle.setup.selectedHeros[i], places[i]);
}

// A name without a script is only logged, and the loop goes on with the next one.
void startElements(GameEngine& battle) {
    for (const std::string& name : battle.setup.rules.Elements) {
        if (const auto* start = battle.game.shared<BattleKinds>().elements.find(name)) {
            battle.game.log.runSafely("timer", [&] { (*start)(battle, battle.scope); });
        } else {
            battle.game.log.warning("Nobody makes the level script " + name);
        }
    }
}

struct Exit {
    Vec2 place;
    float angle = 0;  ///< angle of the line between the two flags
};

// Only a mark with `towards` is shifted by `openIndent`, so its place depends on the screen. An
// explicit rotation turns the line of the flags but doesn't change the shift.
Exit exitOf(const GameEngine& battle, const Field::Mark& mark) {
    if (!mark.towards) return {mark.place, mark.rotation.value_or(0)};
    const float acrossRoad = angleOf(mark.place - *mark.towards) - 90;
    const Vec2 outwards = direction(acrossRoad - 90);
    const Vec2 place = mark.place + outwards * openIndent(battle.game.screen);
    return {place, mark.rotation.value_or(acrossRoad)};
}

/// Marks an exit with a light until the first wave starts. tools/forge checks that exits are
/// visible; see makers/fields/screens.py there.
Task showMark(GameEngine& battle, Field::Mark mark) {
    Pictures& pictures = battle.game.pictures;
    const auto [place, angle] = exitOf(battle, mark);
    battle.mcBackContainer->addAt<Image>(place + Vec2{0, 4}, pictures.get("other/Mark"));
    const auto shine = battle.mcBackContainer->addAt<Image>(place, pictures.get("other/MarkE"));
    for (const float side : {60.F, -60.F}) {
        battle.mcUnitsContainer->addAt<Image>(place + direction(angle) * side,
                                              pictures.get("other/Flag"), 0.5F);
    }
    // Only the light goes when the wave starts. The mark and the flags stay.
    co_await battle.game.observer.heard(START_WAVE);
    co_await battle.scope.tween(shine, ticks(30), {.alpha = 0});
    shine->removeSelf();
}

// The condition is checked when the first wave starts, not when the level does.
Task offerHelp(GameEngine& battle) {
    co_await battle.game.observer.heard(START_WAVE);
    if (battle.game.levels.isConditionMet("battleOffers")) battle.host.startOffers();
}

// Makes a scene with a callback awaitable. The scene is kept by reference, so it must outlive the
// wait; `tellStory` holds it in its own parameter.
Wait played(const BattleStory::Scene& scene) {
    return Wait(
        [&scene](Scope& waiting, const Callback& done) { scene(waiting.whileActive(done)); });
}

}  // namespace

void startLevel(GameEngine& battle) {
    addHeroes(battle);
    startElements(battle);
    for (const Field::Mark& mark : battle.setup.field.marks)
        battle.scope.start(showMark(battle, mark));
    // A battle that begins at a later wave gets neither offers nor a story.
    if (battle.setup.startWave != 1) return;
    battle.scope.start(offerHelp(battle));
    if (auto story = battle.host.story()) battle.scope.start(tellStory(battle, std::move(*story)));
}

std::vector<Vec2> heroStartPlaces(const GameEngine& battle) {
    if (battle.setup.level == FIRST_LEVEL || battle.setup.rules.notUseHeros) return {};
    const Path road = battle.way.getWay(1);
    // Integer arithmetic: a road of size 10 gives point 7.
    const Vec2 anchor = road.point(road.size() * 3 / 4);
    const auto count = static_cast<float>(battle.setup.selectedHeros.size());
    // The circle grows with the group: three heroes stand 50 units from the anchor at 45, 165 and
    // 285 degrees. Without heroes the loop doesn't run, so nothing is divided by zero.
    const float radius = 50 * count / 3;
    std::vector<Vec2> places(battle.setup.selectedHeros.size());
    float angle = 45;
    for (Vec2& place : places) {
        place = anchor + direction(angle) * radius;
        angle += 360 / count;
    }
    return places;
}

std::vector<Vec2> exitsOf(const GameEngine& battle) {
    std::vector<Vec2> places;
    for (const Field::Mark& mark : battle.setup.field.marks)
        places.push_back(exitOf(battle, mark).place);
    return places;
}

Task tellStory(GameEngine& battle, BattleStory story) {
    Game& game = battle.game;
    const std::string key = story.node + "_STORY";
    const bool isToldOnce = !story.node.empty();
    if (isToldOnce && game.data.hasSeen(key)) co_return;
    if (story.pre) {
        co_await ms(1000);
        // Taken after the first second and released at the end of this block, so the countdown
        // stands still only during the dialogue.
        const Token held = battle.waves().holdCountdown();
        co_await played(story.pre);
    }
    if (story.after) {
        game.observer.dispatchEvent(START_STORY_ENDED);
        co_await emitted(battle.won);
        const Token held = battle.holdEnd();
        co_await played(story.after);
    }
    // Reached only after the last dialogue. A story with `after` therefore counts as seen only
    // once the battle is won, and after a defeat `pre` is told again.
    if (isToldOnce) game.data.markSeen(key);
    game.observer.dispatchEvent(START_STORY_ENDED);
}

}  // namespace ravel
