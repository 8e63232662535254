/*
 * Joins scripts to the battle: some functions turn battle events into waits, and others let units
 * speak through sayText(). The waits hear only events that come after they were begun, so a script
 * must begin one before the moment it is meant for. Text keys are passed as views and not copied,
 * so their characters must outlive the task or delay that uses them.
 */
#include "levels/Script.h"

#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {

GameUnit* firstHero(const GameEngine& battle) {
    const auto isLivingHero = [](const GameUnit* man) { return man->isHero && !man->isDead; };
    const auto hero = std::ranges::find_if(battle.manArray(), isLivingHero);
    return hero == battle.manArray().end() ? nullptr : *hero;
}

Handle say(GameUnit* man, std::string_view key) {
    return man && !man->isDead ? say(man->battle, *man, key) : Handle();
}

Handle say(GameEngine& battle, const Speaker& speaker, std::string_view key) {
    return sayText(battle, speaker, battle.game.texts.getText(key));
}

Wait waveStarts(const GameEngine& battle, int wave) {
    return battle.game.observer.heard(
        START_WAVE, [wave](const WaveStart& start) { return start.wave == wave; });
}

Wait lastWaveStarts(const GameEngine& battle) {
    return battle.game.observer.heard(
        START_WAVE, [](const WaveStart& start) { return start.wave == start.waveCount; });
}

Wait nearlyWon(const GameEngine& battle) {
    return battle.game.observer.heard(GAME_ENDED, [](const GameEnd& end) { return end.isGoodEnd; });
}

Wait won(GameEngine& battle) { return emitted(battle.won); }

Task monologue(GameEngine& battle, std::vector<std::string_view> lines) {
    // The hero is looked up for each line, so if he dies, the next living hero says the rest.
    for (const std::string_view line : lines) co_await say(firstHero(battle), line);
}

void crowdTalk(GameEngine& battle, const std::vector<std::string_view>& lines, int step,
               const std::function<bool(const GameUnit&)>& isSilent, int team) {
    const UnitQuery everybody{.centre = SCREEN_CENTRE,
                              .radius = battle.game.screen.GWS,
                              .team = team,
                              .isFriend = team != UnitQuery::EVERYBODY,
                              .count = 100};
    auto line = lines.begin();
    int delay = 0;
    for (GameUnit* man : findUnits(battle, everybody)) {
        if (line == lines.end()) return;
        if (man->isHero || (isSilent && isSilent(*man))) continue;
        // With `step` 40, the first three lines come after 1 to 20, 41 to 60 and 81 to 100 ticks.
        // From a step of 20 on, no line can overtake the one before. The unit may die during the
        // delay, so say() checks it again then.
        battle.scope.after(ticks(delay + battle.visualRandom.integer(1, 20)),
                           [man, key = *line++] { say(man, key); });
        // Reached only for units that speak, so silent ones leave no gaps.
        delay += step;
    }
}

Token slowMotion(GameEngine& battle) {
    battle.setSpeed(Speed::Slow);
    return {&battle, [&battle](void*) { battle.setSpeed(Speed::Normal); }};
}

}  // namespace ravel::levels
