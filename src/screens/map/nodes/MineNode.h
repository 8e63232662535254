// The gem mine. A tap on a full mine takes the gems; otherwise it opens the mine's window.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class MineNode final : public MapNode {
public:
    MineNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    bool isFull();

    Ref<Image> mine_;
};

}  // namespace ravel
