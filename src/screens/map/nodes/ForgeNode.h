// A forge on the map. While it works it shows how long, and a finished card can be taken at a tap.
// The second forge belongs to those who have the pass.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class CardModel;

class ForgeNode final : public MapNode {
public:
    ForgeNode(MapMenu& map, const NodeData& data, Arrival arrival);

    void showMenu() override;

private:
    void showState();
    void callPlayer();

    const bool isClosed_;
    Ref<BoneSprite> forge_;
    Ref<Countdown> countdown_;
    Ref<CardModel> card_;
};

}  // namespace ravel
