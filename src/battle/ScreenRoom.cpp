/*
 * Keeps a list of weak references to nodes, so that registering an area doesn't keep its node
 * alive.
 */
#include "battle/ScreenRoom.h"

namespace ravel {

void ScreenRoom::take(const Ref<Node>& node, Use use, std::optional<Rect> box) {
    std::erase_if(taken_, [](const Taken& old) { return old.node.expired(); });
    taken_.push_back({node, use, box});
}

std::vector<Rect> ScreenRoom::takenFrom(const Node& node, Use use) const {
    std::vector<Rect> boxes;
    for (const Taken& other : taken_) {
        const Ref<Node> shown = other.node.lock();
        const bool isShown = shown && !shown->isRemoved();
        // Without a `box`, the bounds are read at each call, so they follow a node that changes
        // its size.
        if (isShown && shown.get() != &node && other.use <= use)
            boxes.push_back(shown->contentTransform() * other.box.value_or(shown->localBounds()));
    }
    return boxes;
}

}  // namespace ravel
