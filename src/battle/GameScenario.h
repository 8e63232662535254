// What a level adds to the plain battle: where its heroes start, its scripts, the marks at its
// exits and its story. All of it lives in the battle's scope.
#pragma once

#include <vector>

#include "battle/BattleHost.h"
#include "engine/Geometry.h"
#include "engine/Task.h"

namespace ravel {

class GameEngine;

/// Once, when the field, the towers and the waves are there.
void startLevel(GameEngine& battle);

/// A place for each of the setup's selected heroes; none if the level begins without them.
std::vector<Vec2> heroStartPlaces(const GameEngine& battle);

/// Where the marks at the exits stand on this screen.
std::vector<Vec2> exitsOf(const GameEngine& battle);

/// Tells `pre` a second after the start and `after` at a win, whose end it holds back meanwhile.
/// START_STORY_ENDED follows each of them, and comes at once if there is no `pre`. It never comes
/// if the story was told in an earlier battle.
Task tellStory(GameEngine& battle, BattleStory story);

}  // namespace ravel
