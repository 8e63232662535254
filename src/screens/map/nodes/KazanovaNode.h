// The house of the prize ladder, which the player climbs by watching ads. It shows a heart while
// the ladder can be climbed, a countdown while the player has to wait, and a gift when prizes have
// arrived.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class KazanovaNode final : public MapNode {
public:
    KazanovaNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void showState();
    void showHeart(bool isShown);
    void showGift();
    Task beat(Ref<Image> heart);
    Task bob(Ref<Image> gift);
    void takeGift();

    Ref<Countdown> countdown_;
    Ref<Image> heart_;
    Ref<Group> gift_;
    Ref<Window> window_;
};

}  // namespace ravel
