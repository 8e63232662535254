// The lines of a dialogue scene. Places on the map, level scripts and messages contain such
// stories, and ui/StoryShower.h plays them.
#pragma once

#include <string>
#include <vector>

#include "engine/Record.h"

namespace ravel {

struct StoryLine {
    std::string text{};  ///< a text key
    std::string anim = "HelpKnight";
    bool isLeft = true;
    float scale = 1;
    std::string move = "stay";
};
using Story = std::vector<StoryLine>;

/// Returns an empty story if the record has no such key.
Story readStory(const Record& owner, std::string_view key);

}  // namespace ravel
