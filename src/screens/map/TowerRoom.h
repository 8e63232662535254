// The inside of a tower: its places on ledges along the wall, and below them a panel about the
// chosen place. The places are built anew when one of them opens others.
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

    /// Shows this place in the panel instead of the one before.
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
