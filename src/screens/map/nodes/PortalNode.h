// A portal that becomes ready some time after the player has found it. Then a tap opens the places
// behind it.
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
    bool isReady_ = false;  ///< true only when the player can see that the portal is ready
};

}  // namespace ravel
