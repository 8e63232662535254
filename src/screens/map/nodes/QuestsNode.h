// The notice board: it calls the player when a quest is done, a new one hangs there, or the keys
// suffice for a chest.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class QuestsNode final : public MapNode {
public:
    QuestsNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void callPlayer();
};

}  // namespace ravel
