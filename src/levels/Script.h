// The words in which level scripts are written. A script is a task that reads like its timeline:
//
//     co_await ticks(60);
//     co_await say(firstHero(battle), "level3_hero_1");  // goes on when the line is over
//     say(orc, "level3_orc_1");                          // or at once
//
// Units may die and heroes may be missing at any moment: these functions take null and do nothing.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "battle/BattleKinds.h"
#include "battle/hud/SayText.h"
#include "engine/Task.h"
#include "engine/Token.h"
#include "services/constants/BattleRules.h"
#include "services/events/Observer.h"

namespace ravel::levels {

/// The hero whom scripts mean: the first one alive.
GameUnit* firstHero(const GameEngine& battle);

/// Speaks a text of the tables, unless the unit is dead.
Handle say(GameUnit* man, std::string_view key);
Handle say(GameEngine& battle, const Speaker& speaker, std::string_view key);

/// Until that wave is called. A battle that goes on from a later one never gets there.
Wait waveStarts(const GameEngine& battle, int wave);
/// Take `awaitBoss` of the waves at once for whoever comes later than that.
Wait lastWaveStarts(const GameEngine& battle);
/// Until the battle is decided as a win. Take `holdOutcome` at once for what can still turn it.
Wait nearlyWon(const GameEngine& battle);
/// Until it is won for certain. Take `holdEnd` at once for what is to be seen before the result.
Wait won(GameEngine& battle);

/// The hero says line after line.
Task monologue(GameEngine& battle, std::vector<std::string_view> lines);

/// The soldiers of that side each say one of the lines, `step` ticks apart. Those who are more than
/// the lines are silent, and so are heroes and whom `isSilent` names.
void crowdTalk(GameEngine& battle, const std::vector<std::string_view>& lines, int step,
               const std::function<bool(const GameUnit&)>& isSilent = {}, int team = TEAM_PLAYER);

/// While it is held a battle tick lasts five frames. The player's double speed is over then, too.
[[nodiscard]] Token slowMotion(GameEngine& battle);

}  // namespace ravel::levels
