// The chest in the sea. It bobs open while its next content is on the way, and closed with a badge
// when a film would open it. If there is none when the content has come, it stays open until the
// map is built again.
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
    bool hadAd_ = false;  ///< when its wait was over
    bool isReady_ = false;
    Handle bobbing_;
};

}  // namespace ravel
