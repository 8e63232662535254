/*
 * Builds the arena's figure, keeps its lock on the moving rock, and brings a newly opened arena
 * into view if no opening story is set.
 */
#include "screens/map/nodes/ArenaNode.h"

namespace ravel {
namespace {

constexpr const char* ROCK = "Niz";
constexpr Vec2 LOCK_ON_ROCK{30, -20};

}  // namespace

ArenaNode::ArenaNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    const Ref<BoneSprite> arena = addFigure("Ostrov");
    if (const Ref<Image> lock = addLockUnlessOpen(arena)) {
        // The lock follows the rock, which moves up and down.
        scope.every(ticks(1), [lock, arena] {
            const auto rock = arena->getPart(ROCK);
            if (!rock) return;
            // Takes the rock's origin through the rock's own transform and then the arena's, which
            // gives its place in this node.
            const Vec2 rockPosition = arena->transform() * *rock * Vec2{};
            lock->setPosition(rockPosition + LOCK_ON_ROCK);
        });
    }
    listenToTaps();
    if (isOpeningNow && data.OPEN_STORY.empty()) map.ground.goToPoint(data.position, 1000);
}

}  // namespace ravel
