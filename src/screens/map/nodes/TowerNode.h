// A tower on the map. A tap opens its inside. Countdowns below the tower show the waits of its
// ladders.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class TowerNode final : public MapNode {
public:
    TowerNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void menuCallBack() override { showWaits(); }
    void showWaits();

    Ref<Group> waits_;
};

}  // namespace ravel
