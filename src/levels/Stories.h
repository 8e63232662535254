// The talk of a level: dialogue scenes at its start, at waves and after its win, and what enemies
// call as they come. Scripts that do nothing else are entries of data/stories.json; others
// start these tasks beside their own.
#pragma once

#include "levels/Script.h"
#include "model/map/Story.h"

namespace ravel {
class Game;
}  // namespace ravel

namespace ravel::levels {

/// A second after the start. The battle goes on meanwhile.
Task tellAtStart(GameEngine& battle, Story story);
/// The same, unless the player has heard it out in an earlier visit to this level.
Task tellOnceAtStart(GameEngine& battle, Story story);
/// When that wave starts, counted from 1. The battle stands meanwhile, if it is told to.
Task tellAtWave(GameEngine& battle, int wave, Story story, bool isPausing = true);
/// Between the win and its result.
Task tellAfterWin(GameEngine& battle, Story story);

/// Lines of a scene, by who says them and on which side.
StoryLine left(std::string speaker, std::string text);
StoryLine right(std::string speaker, std::string text);

/// Most stories are told until they were heard, or their battle was won, once.
bool isStoryDue(const GameEngine& battle);
void finishStory(const GameEngine& battle);

/// Plays it unless it was seen to its end before, which that name in the save tells. Whoever leaves
/// in the middle sees it another time.
Task playOnce(GameEngine& battle, std::string name, Task (*scene)(GameEngine&));

struct Barks {
    std::vector<std::string> texts;  ///< drawn by lot; none comes again before all were heard
    /// What one of the player's units says to that, drawn in the same way.
    std::vector<std::string> answers{};
    int type = 0;            ///< of the units that call; 0: all
    int delay = 90;          ///< ticks from the arrival to the call
    int rest = 1800;         ///< ticks until the next one may call
    bool isOnce = false;     ///< when all were heard, it stays quiet
    bool isInOrder = false;  ///< nothing is drawn by lot
    bool isDying = false;    ///< they call as they fall, not as they come
};
Task bark(GameEngine& battle, Barks barks);

/// For the whole battle: every `period` ticks whoever `findSpeaker` picks, if anybody, says one of
/// the texts. They are dealt out like those of barks.
Task chatter(GameEngine& battle, std::vector<std::string> texts, int period,
             std::function<GameUnit*()> findSpeaker);

/// Adds a script for every entry of the file.
void addStories(Game& game);

}  // namespace ravel::levels
