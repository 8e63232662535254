// The tournament's place on the map. Nothing stands there: its window opens by itself after a
// battle of the tournament, and from an alert.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

struct BackEndReply;

class TournamentNode final : public MapNode {
public:
    using MapNode::MapNode;

    void showMenu() override;
    Task showStartAnimations() override;

    /// Asks the server whether a try is due or the player has been overtaken, and tells him.
    void checkRank();

private:
    void eventRank(const BackEndReply& reply);
    Task introduce();
};

}  // namespace ravel
