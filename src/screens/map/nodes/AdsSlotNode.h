// The portal to the slot machine. It turns while the machine rests, and an alert calls the player
// when the machine is ready.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class AdsSlotNode final : public MapNode {
public:
    AdsSlotNode(MapMenu& map, const NodeData& data, Standing standing);

private:
    void update();
    void showPhase();

    Ref<BoneSprite> portal_;
    Ref<Countdown> countdown_;
    bool isReady_ = false;
};

}  // namespace ravel
