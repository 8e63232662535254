// Dialogue on the second island: Anselm tells everybody that he doesn't speak to the hero.
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/Stories.h"
#include "levels/islands/Islands.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

// Three separate coroutines tell the story, and each waits for its own moment: purchases for two
// different towers, the second wave, or the third. They share no state, so the order in which
// bridgeQuarrel() starts them doesn't matter. Units who speak are drawn at random from the friends
// present at that moment, and there may be fewer than asked for, or none.
std::vector<GameUnit*> findListeners(GameEngine& battle, int count) {
    return findUnits(
        battle, {.isFriend = true, .isHarts = false, .order = UnitOrder::Shuffled, .count = count});
}

GameUnit* findListener(GameEngine& battle) {
    const auto found = findListeners(battle, 1);
    // Null when nobody is left to speak, which callers have to expect.
    return found.empty() ? nullptr : found.front();
}

StoryLine anselm(std::string text) { return {.text = std::move(text), .anim = "HelpKnightHate"}; }

/// Once the player has bought something for a second tower, Anselm claims that this was his idea.
Task claimTowers(GameEngine& battle) {
    co_await tellAtStart(battle,
                         {anselm("Islends2_story_1"), right("HelpHero", "Islends2_story_2"),
                          anselm("Islends2_story_3"), right("HelpHeroShocked", "Islends2_story_4"),
                          anselm("Islends2_story_5")});
    // Serves only to compare addresses and is never read through. The listener changes it by
    // reference, which works because this coroutine's frame lives on while it waits.
    const Tower* firstTower = nullptr;
    co_await battle.game.observer.heard(TOWER_GRADE_UNIT, [&firstTower](const TowerOffer& bought) {
        if (!firstTower) firstTower = &bought.tower;
        // Further purchases for the same tower don't count: buying for A, again for A and then for
        // B gives false, false, true.
        const bool isSecondTower = &bought.tower != firstTower;
        return isSecondTower;
    });
    co_await ticks(30);  // until the tower's menu has closed
    co_await tellInPause(battle,
                         {anselm("Islends2_story_towers_1"), anselm("Islends2_story_towers_2")});
}

Task gossip(GameEngine& battle) {
    co_await waveStarts(battle, 2);
    // The last argument is a function, so that a speaker is looked up when needed and not once for
    // all lines, as units may die between them.
    co_await chatter(
        battle,
        {"Islends2_story_random_1", "Islends2_story_random_2", "Islends2_story_random_3",
         "Islends2_story_random_4", "Islends2_story_random_5"},
        ticks(150), [&battle] { return battle.isGameOwer() ? nullptr : findListener(battle); });
}

Task askSoldier(GameEngine& battle) {
    static constexpr std::array LAUGHS{"lol1", "lol2", "lol3"};
    co_await waveStarts(battle, 3);
    co_await tellInPause(battle,
                         {anselm("Islends2_story_wave_3_1"), anselm("Islends2_story_wave_3_2")});
    // Chosen after the dialogue. If there is nobody, the rest of the scene is dropped, including
    // Anselm's last three lines.
    GameUnit* soldier = findListener(battle);
    if (!soldier) co_return;
    co_await say(soldier, "Islends2_story_wave_3_3");
    for (GameUnit* man : findListeners(battle, 5)) {
        // The second draw may include the soldier who has just spoken, so up to five others laugh,
        // or four if he is among them.
        if (man == soldier) continue;
        battle.scope.after(ticks(battle.visualRandom.integer(1, 30)),
                           [man, laugh = battle.visualRandom.pick(LAUGHS)] { say(man, laugh); });
    }
    // The last laugh starts after 30 ticks at the latest, which leaves time to see it before the
    // dialogue.
    co_await ticks(90);
    co_await tellInPause(battle,
                         {anselm("Islends2_story_wave_3_5"), anselm("Islends2_story_wave_3_6"),
                          anselm("Islends2_story_wave_3_7")});
}

}  // namespace

void bridgeQuarrel(GameEngine& battle, Scope& scope) {
    scope.start(claimTowers(battle));
    scope.start(gossip(battle));
    scope.start(askSoldier(battle));
}

}  // namespace ravel::levels
