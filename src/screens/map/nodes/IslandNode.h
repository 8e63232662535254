// An island that is fought for stage by stage: its giant, until the last one is won. While the way
// is shut a badge tells that a film would shorten the wait.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class IslandNode final : public MapNode {
public:
    IslandNode(MapMenu& map, const NodeData& data, Arrival arrival);

    void showMenu() override;

private:
    void menuCallBack() override { showWay(); }
    void showWay();
    /// A badge at the countdown, if a film can be watched.
    void addPlusBtn();
    Task introduce();
    Task celebrate();

    Ref<Countdown> countdown_;
    Ref<Node> badge_;
};

}  // namespace ravel
