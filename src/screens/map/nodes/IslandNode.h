// An island with several battles to win, one after another. It shows the island's master until the
// last one is won. During a wait, a badge tells that an ad can shorten it.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class IslandNode final : public MapNode {
public:
    IslandNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void menuCallBack() override;
    void showWait();
    Task tellLastStory();

    Ref<Countdown> countdown_;
};

}  // namespace ravel
