// An arena on a rock that floats over the map. In it the player holds out against 200 waves.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class ArenaNode final : public MapNode {
public:
    ArenaNode(MapMenu& map, const NodeData& data, Standing standing);
};

}  // namespace ravel
