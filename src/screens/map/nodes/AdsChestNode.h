// The chest in the sea, whose prizes cost an ad. While the player has to wait for new prizes, its
// lid is open. When they are there and an ad is ready, the lid is closed, and a badge calls the
// player.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class AdsChestNode final : public MapNode {
public:
    AdsChestNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void update();
    void floatOpen();
    void floatClosed();
    static Task bob(Scope& scope, Ref<Node> chest);

    Ref<BoneSprite> chest_;
    Ref<Node> badge_;
    Ref<Countdown> countdown_;
    bool isWaiting_ = true;
    /// An ad was ready when the wait ended. If not, the chest stays open until the next visit.
    bool hadAd_ = false;
    bool isReady_ = false;
    Handle bobbing_;
};

}  // namespace ravel
