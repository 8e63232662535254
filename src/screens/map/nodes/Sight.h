// Places that are seen and do nothing by themselves.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

/// A tap opens the start dialog of its kind.
class Sight final : public MapNode {
public:
    Sight(MapMenu& map, const NodeData& data, Standing standing, const std::string& picture);
};

/// Picture and caption of a small story, which a tap opens.
class StoryNode final : public MapNode {
public:
    StoryNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;
};

}  // namespace ravel
