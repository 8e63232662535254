// Functions for level scripts. A script is a task whose lines run one after another:
//
//     co_await ticks(60);
//     co_await say(firstHero(battle), "level3_hero_1");  // continues when the text is over
//     say(orc, "level3_orc_1");                          // continues at once
//
// Units can die and heroes can be missing at any time, so these functions accept null and then do
// nothing.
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

/// Waits until wave number `wave` starts. Waits for ever if the battle began with a later wave.
Wait waveStarts(const GameEngine& battle, int wave);
/// Waits until the last wave starts. If a boss appears only some time after that, call
/// `Waves::awaitBoss` as soon as this wait is over, so that the battle isn't won before the boss
/// appears.
Wait lastWaveStarts(const GameEngine& battle);
/// Waits until the battle is decided as a win. If the script can still change the outcome, call
/// `holdOutcome` as soon as this wait is over.
Wait nearlyWon(const GameEngine& battle);
/// Waits until the battle is certainly won. If the script shows something before the result, call
/// `holdEnd` as soon as this wait is over.
Wait won(GameEngine& battle);

/// The first hero says `lines` one after another.
Task monologue(GameEngine& battle, std::vector<std::string_view> lines);

/// Soldiers of `team` each say one of the lines, about `step` ticks apart, until no line is left.
/// Heroes stay silent, and so do units for which `isSilent` returns true.
void crowdTalk(GameEngine& battle, const std::vector<std::string_view>& lines, int step,
               const std::function<bool(const GameUnit&)>& isSilent = {}, int team = TEAM_PLAYER);

/// While the token exists, one battle tick lasts five frames. Afterwards the speed is normal, even
/// if the player had chosen double speed.
[[nodiscard]] Token slowMotion(GameEngine& battle);

}  // namespace ravel::levels
