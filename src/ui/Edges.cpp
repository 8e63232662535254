/*
 * Keeps objects in place on a changing screen by running a layout callback at once and again after
 * each resize. `addCorner` relies on `keepAtEdge`, which in turn relies on `followScreen`.
 */
#include "ui/Edges.h"

#include <utility>

#include "engine/Device.h"

namespace ravel {
namespace {

float xOfEdge(Edge edge, const ScreenGeometry& screen) {
    return edge == Edge::Left ? screen.left() + screen.SAFE_X : screen.right() - screen.SAFE_X;
}

}  // namespace

void keepAtEdge(Game& game, Node& node, Edge edge) {
    // `before` survives between calls, so only the edge's shift is added: an edge that goes from
    // 900 to 960 adds 60 to `x`. The immediate first call adds 0.
    followScreen(game, node, [&game, &node, edge, before = xOfEdge(edge, game.screen)]() mutable {
        const float now = xOfEdge(edge, game.screen);
        node.x += now - before;
        before = now;
    });
}

Ref<Group> addCorner(Game& game, Group& parent) {
    const Vec2 place{xOfEdge(Edge::Right, game.screen), game.screen.SAFE_Y};
    const auto corner = parent.addAt<Group>(parent.contentToLocal(place));
    keepAtEdge(game, *corner, Edge::Right);
    return corner;
}

void followScreen(Game& game, Node& node, Callback layOut) {
    if (node.isRemoved()) return;
    layOut();
    // `onRemoved` holds the scope, so it ends in whatever way the object is removed.
    const auto life = std::make_shared<Scope>(game.scope);
    game.device.resized.connect(*life, std::move(layOut));
    node.onRemoved([life] { life->end(); });
}

}  // namespace ravel
