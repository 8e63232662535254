// A portal that opens a while after it was found. A tap then opens what lies behind it.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class PortalNode final : public MapNode {
public:
    PortalNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void becomeReady();

    Ref<BoneSprite> portal_;
    bool isReady_ = false;  ///< and the player can see it
};

}  // namespace ravel
