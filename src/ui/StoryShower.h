// Dialogues: a character says a line, and a tap shows the next one. All dialogues of the game share
// one queue, so two are never shown at the same time.
#pragma once

#include "model/Game.h"
#include "model/map/Story.h"

namespace ravel {

struct Telling {
    /// True if the lines are texts from outside, not text keys. If a line contains a web address,
    /// the game offers to open it.
    bool isSimpleText = false;
    /// Called after each line with its number, counted from 1.
    std::function<void(int line)> stepCallBack{};
    /// An area that a line asks the player to tap. The tap that closes the line also reaches the
    /// object there.
    std::function<Rect()> wanted{};
};

/// Ends after the last line. To end it earlier, cancel it, end its scope or remove `parent`; the
/// next dialogue then begins.
Task showStory(Game& game, Ref<Group> parent, Story story, Telling how = {});

/// True if no dialogue is running or waiting.
bool isCanShow(Game& game);

}  // namespace ravel
