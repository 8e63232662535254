#include "screens/map/nodes/ArenaNode.h"

namespace ravel {
namespace {

constexpr const char* ROCK = "Niz";
constexpr Vec2 LOCK{30, -20};

}  // namespace

ArenaNode::ArenaNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    const Ref<BoneSprite> arena = addFigure("Ostrov");
    if (const Ref<Image> lock = addLock(arena)) {
        // It lies on the rock, which goes up and down.
        scope.every(ticks(1), [lock, arena] {
            if (const auto rock = arena->getPart(ROCK))
                lock->setPosition(arena->transform() * *rock * Vec2{} + LOCK);
        });
    }
    listenToTaps();
    if (isNew && data.OPEN_STORY.empty()) map.ground.goToPoint(data.position, 1000);
}

}  // namespace ravel
