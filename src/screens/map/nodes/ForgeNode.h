// A forge on the map. While it works it shows how long, and a finished card can be taken at a tap.
// The second forge belongs to those who have the pass.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class ForgeNode final : public MapNode {
public:
    ForgeNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void addMapButton();
    void showState();
    void showCard();
    Task handOverCard();
    void callPlayer();

    Ref<BoneSprite> forge_;
    Ref<Image> lock_;  ///< while there is no pass
    Ref<Countdown> countdown_;
    Ref<Group> card_;
};

}  // namespace ravel
