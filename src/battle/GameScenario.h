// Starts what a level adds to the battle: heroes, scripts, marks at the exits, and dialogues. All
// of it is owned by the battle's scope.
#pragma once

#include <vector>

#include "battle/BattleHost.h"
#include "engine/Geometry.h"
#include "engine/Task.h"

namespace ravel {

class GameEngine;

/// Called once, after the field, the towers and the waves were created.
void startLevel(GameEngine& battle);

/// Returns a position for each selected hero, or nothing if the level starts without heroes.
std::vector<Vec2> heroStartPlaces(const GameEngine& battle);

/// Returns the positions of the exits' marks on this screen.
std::vector<Vec2> exitsOf(const GameEngine& battle);

/// Shows the dialogue `pre` one second after the start, and `after` when the battle is won; the
/// battle's end waits for it. START_STORY_ENDED is sent after each dialogue, or at once if there is
/// no `pre`. It isn't sent if the story was shown in an earlier battle.
Task tellStory(GameEngine& battle, BattleStory story);

}  // namespace ravel
