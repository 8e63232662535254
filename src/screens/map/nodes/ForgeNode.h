// A forge on the map. A countdown shows how long it will work, and a tap takes the finished card.
// The second forge is only for players with the pass.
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
    Task presentCard(Ref<Group> card);
    void callPlayer();

    Ref<BoneSprite> forge_;
    Ref<Image> lock_;  ///< only while the player needs a pass
    Ref<Countdown> countdown_;
    Ref<Group> card_;
};

}  // namespace ravel
