// Simple places: a picture that opens a window at a tap.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

/// A tap opens the start dialog of the place's kind.
class Sight final : public MapNode {
public:
    Sight(MapMenu& map, const NodeData& data, Standing standing, const std::string& picture);
};

/// A tap opens the picture and the text of a small story.
class StoryNode final : public MapNode {
public:
    StoryNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;
};

}  // namespace ravel
