// An island that is fought for stage by stage: its master, until the last one is won. While the way
// is shut a badge tells that a film shortens the wait.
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
