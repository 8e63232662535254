// What is told in dialogue scenes, line by line. Places of the map, level scripts and messages have
// such stories; ui/StoryShower.h plays them.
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

/// Empty if the record has no such key.
Story readStory(const Record& owner, std::string_view key);

}  // namespace ravel
