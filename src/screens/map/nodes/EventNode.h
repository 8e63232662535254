// A gate that opens for a few hours at a time and leads to a series of battles. A countdown shows
// when it will open or close next.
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
    bool isOpen_ = false;  ///< true only when the player can see that the gate is open
    Ref<Window> choice_;
};

}  // namespace ravel
