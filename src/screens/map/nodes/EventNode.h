// The gate that opens for a few hours: it turns while it is open, and a clock tells how long it
// will stay as it is.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class EventNode final : public MapNode {
public:
    EventNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void showPhase();
    Task offerLeftPrize();
    void offerPrize();

    Ref<BoneSprite> gate_;
    Ref<Countdown> countdown_;
    bool isOpen_ = false;  ///< and the player can see it
    Ref<Window> choice_;
};

}  // namespace ravel
