// Functions for level scripts. A script is a task whose lines run one after another:
//
//     co_await ticks(60);
//     co_await say(firstHero(battle), "level3_hero_1");  // continues when the text is over
//     say(orc, "level3_orc_1");                          // continues at once
//
// Units can die and heroes can be missing at any time: these functions accept null and do nothing.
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

/// Returns the first hero who is alive, or null. Scripts let this hero speak and act.
GameUnit* firstHero(const GameEngine& battle);

/// Shows a text above the unit, unless it is dead. `key` is a text key.
Handle say(GameUnit* man, std::string_view key);
Handle say(GameEngine& battle, const Speaker& speaker, std::string_view key);

/// Waits until that wave starts. It waits for ever if the battle began with a later wave.
Wait waveStarts(const GameEngine& battle, int wave);
/// Waits until the last wave starts. If a boss comes later than that, take `Waves::awaitBoss` at
/// once, so that the battle isn't won before.
Wait lastWaveStarts(const GameEngine& battle);
/// Waits until the battle is decided as a win. Take `holdOutcome` at once if the script can still
/// change the outcome.
Wait nearlyWon(const GameEngine& battle);
/// Waits until the battle is certainly won. Take `holdEnd` at once if the script shows something
/// before the result.
Wait won(GameEngine& battle);

/// The hero says these lines one after another.
Task monologue(GameEngine& battle, std::vector<std::string_view> lines);

/// Soldiers of `team` each say one of the lines, about `step` ticks apart, until no line is left.
/// Heroes stay silent, and so do units for which `isSilent` returns true.
void crowdTalk(GameEngine& battle, const std::vector<std::string_view>& lines, int step,
               const std::function<bool(const GameUnit&)>& isSilent = {}, int team = TEAM_PLAYER);

/// While the token exists, one battle tick lasts five frames. Afterwards the speed is normal, even
/// if the player had chosen double speed.
[[nodiscard]] Token slowMotion(GameEngine& battle);

}  // namespace ravel::levels
