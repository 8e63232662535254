// The card shop on the map. An alert calls the player when there are new cards in it.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class CardsShopNode final : public MapNode {
public:
    CardsShopNode(MapMenu& map, const NodeData& data, Standing standing);

    void showMenu() override;

private:
    void addHint();

    Ref<Group> hint_;
};

}  // namespace ravel
