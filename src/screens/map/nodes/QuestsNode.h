// The notice board with the quests. Alerts call the player when a quest is done, when there is a
// new one, or when he has enough keys for a chest.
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
