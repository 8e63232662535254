// The inside of a tower: its places on ledges up the wall, and below them what the chosen one is
// about. It shows the records as they are, and is built anew when one of them opens more.
#pragma once

#include "model/map/NodeData.h"
#include "ui/Room.h"
#include "ui/Scroller.h"

namespace ravel {

struct NodeRecord;

class TowerRoom final : public Room {
public:
    TowerRoom(Game& game, const NodeData& tower);

private:
    void showPlaces();
    void addFlag(const Ref<Group>& ledge, const NodeRecord& record);
    void addLadder(const Ref<Group>& ledge, const NodeData& ladder, Seconds end);
    void showWays(const NodeData& from);

    /// In place of what was chosen before.
    void choose(const NodeRecord& record);
    void showFloor(const NodeData& floor, int wonCrystals);
    void showLadder(const NodeData& ladder);
    void start(const NodeData& floor);

    const NodeData& tower_;
    Ref<Scroller> shaft_;
    Ref<Group> places_;
    Ref<Group> panel_;
};

}  // namespace ravel
