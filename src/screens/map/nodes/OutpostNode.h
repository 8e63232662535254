// The outpost, which the player defends day after day. While it is under attack, a knight calls for
// help and shots fall around it.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class OutpostNode final : public MapNode {
public:
    OutpostNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void menuCallBack() override;
    void showPhase();
    void callForHelp();
    Task fireShots(Ref<Group> parent);

    Ref<Group> helpSign_;
    Handle shooting_;
};

}  // namespace ravel
