// Dialogue of a level: scenes at its start, at waves and after the win, and calls of enemies.
// Scripts that only talk are entries of data/stories.json; other scripts start these tasks
// themselves.
#pragma once

#include "levels/Script.h"
#include "model/map/Story.h"

namespace ravel {
class Game;
}  // namespace ravel

namespace ravel::levels {

/// Shows a scene now. Because it blocks all touches, the time until the next wave stands still.
Task tell(GameEngine& battle, Story story);
/// Like `tell`, but also pauses the battle and closes tower menus. For scenes in the middle of a
/// fight.
Task tellInPause(GameEngine& battle, Story story);
/// Shows the scene one second after the battle has begun. The battle isn't paused.
Task tellAtStart(GameEngine& battle, Story story);
/// Like `tellAtStart`, but shows nothing if the player has seen the whole scene in an earlier
/// battle of this level.
Task tellOnceAtStart(GameEngine& battle, Story story);
/// Shows the scene when wave number `wave` starts, counted from 1. Pauses the battle if
/// `isPausing`.
Task tellAtWave(GameEngine& battle, int wave, Story story, bool isPausing = true);
/// Shows the scene after the win, before the result.
Task tellAfterWin(GameEngine& battle, Story story);

/// A line of dialogue, with its speaker on the left or on the right.
StoryLine left(std::string speaker, std::string text);
StoryLine right(std::string speaker, std::string text);

/// True until the level's story is finished. Scripts finish it once the player has seen it or has
/// won the battle.
bool isStoryDue(const GameEngine& battle);
void finishStory(const GameEngine& battle);

/// Runs the scene only once per save, which stores under `name` that the scene was completed. If
/// the player leaves before its end, the scene runs again in the next battle.
Task playOnce(GameEngine& battle, std::string name, Task (*scene)(GameEngine&));

/// Short calls of enemies, and answers to them.
struct Barks {
    std::vector<std::string> texts;  ///< in random order; all are used before one is repeated
    /// Answers of the player's units, chosen in the same way as `texts`.
    std::vector<std::string> answers{};
    int type = 0;            ///< type of the units that call; 0: all
    int delay = 90;          ///< ticks between a unit's arrival and its call
    int rest = 1800;         ///< ticks until the next unit may call
    bool isOnce = false;     ///< stops when all texts have been used
    bool isInOrder = false;  ///< uses the texts in the given order, not in a random one
    bool isDying = false;    ///< units call when they die, not when they arrive
};
Task bark(GameEngine& battle, Barks barks);

/// Once in each `period` until the battle ends, the unit that `findSpeaker` returns says one of the
/// texts. If `findSpeaker` returns null, nobody speaks. The order is random, and no text is
/// repeated before all have been used.
Task chatter(GameEngine& battle, std::vector<std::string> texts, Duration period,
             std::function<GameUnit*()> findSpeaker);

/// Registers a script for every entry of data/stories.json.
void addStories(Game& game);

}  // namespace ravel::levels
