// The tournament's place on the map, which has no picture. Its window opens from an alert, and by
// itself after a battle of the tournament.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

struct BackEndReply;

class TournamentNode final : public MapNode {
public:
    using MapNode::MapNode;

    void showMenu() override;
    Task showStartAnimations() override;

    /// Asks the server whether the player can try again or was overtaken, and adds an alert if so.
    void checkRank();

private:
    void eventRank(const BackEndReply& reply);
    Task introduce();
};

}  // namespace ravel
