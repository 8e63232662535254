// A place that is seen and does nothing by itself.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class Sight final : public MapNode {
public:
    /// `skin` is a figure, or a picture of the sheet "map".
    Sight(MapMenu& map, const NodeData& data, Standing standing, const std::string& skin);
};

/// Picture and caption of a small story, which a tap opens.
class StoryNode final : public MapNode {
public:
    StoryNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;
};

}  // namespace ravel
