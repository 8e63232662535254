// An arena on a rock that floats over the map.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class ArenaNode final : public MapNode {
public:
    ArenaNode(MapMenu& map, const NodeData& data, Standing standing);
};

}  // namespace ravel
