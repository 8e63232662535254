// The battles of the first chapter, as a strip of cards under the painted map on which they stand.
// It stands in for the world map, and so has its counters, its settings and its way out of the
// game.
#pragma once

#include "screens/map/PaintedMap.h"
#include "ui/Edges.h"
#include "ui/Screen.h"

namespace ravel {

class Scroller;
struct NodeData;

class BattleList final : public Screen {
public:
    BattleList(Game& game, Group& parent);

private:
    void addPlace(std::size_t index);
    void addStrip();
    void addPageButton(Edge edge);
    void addTopPanel();
    void select(std::size_t index);
    void eventCloseApp();
    void askToQuit();

    std::vector<const NodeData*> levels_;
    PaintedMap map_;
    Ref<Scroller> strip_;
    Ref<Node> mark_;
    Ref<Node> arrow_;
    bool isAsking_ = false;
};

}  // namespace ravel
