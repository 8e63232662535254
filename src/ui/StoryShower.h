// Dialogue scenes: somebody says a line, a tap brings the next one. There is one queue for the
// whole game, so two scenes never overlap.
#pragma once

#include "model/Game.h"
#include "model/map/Story.h"

namespace ravel {

struct Telling {
    /// The lines are texts from outside, not keys. An address in one is offered to be opened.
    bool isSimpleText = false;
    /// After each line, with its number from 1.
    std::function<void(int line)> stepCallBack{};
    /// Where a line asks the player to tap. The tap that closes the line is heard there, too.
    std::function<Rect()> wanted{};
};

/// Ends when the last line was tapped away. To end it earlier, and let the next scene begin, cancel
/// it, end its scope or remove the group.
Task showStory(Game& game, Ref<Group> parent, Story story, Telling how = {});

/// No scene is shown, and none waits.
bool isCanShow(Game& game);

}  // namespace ravel
