// The tournament's place on the map, which has no picture and can't be tapped. Its window opens
// from the alert of `checkRank`, and by itself after a battle of the tournament.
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
    /// Nothing calls this yet.
    void checkRank();

private:
    void eventRank(const BackEndReply& reply);
    Task introduce();
};

}  // namespace ravel
