#include "battle/ScreenRoom.h"

namespace ravel {

void ScreenRoom::take(const Ref<Node>& node, Use use, std::optional<Rect> box) {
    std::erase_if(taken_, [](const Taken& old) { return old.node.expired(); });
    taken_.push_back({node, use, box});
}

std::vector<Rect> ScreenRoom::takenFrom(const Node& node, const Rect& wanted) const {
    const auto own =
        std::ranges::find(taken_, &node, [](const Taken& each) { return each.node.lock().get(); });
    std::vector<Rect> boxes;
    for (auto other = taken_.begin(); other != taken_.end(); ++other) {
        const Ref<Node> shown = other->node.lock();
        const bool isShown = shown && !shown->isRemoved();
        if (!isShown || other == own || other->use > own->use) continue;
        Rect box = shown->contentTransform() * other->box.value_or(shown->localBounds());
        if (other->use == Use::Words) {
            const bool isOlderBubble = other < own;
            if (isOlderBubble) continue;
            // An older bubble may only move up to make room, so that bubbles stay in their order.
            // The space below the newer one therefore counts as taken.
            constexpr float SCREEN_BOTTOM = GH;
            const bool mustMoveAboveIt = !box.intersected(wanted).isEmpty();
            if (mustMoveAboveIt) box.bottom = std::max(box.bottom, SCREEN_BOTTOM);
        }
        boxes.push_back(box);
    }
    return boxes;
}

std::vector<Rect> ScreenRoom::othersOf(Use use, const Node& node) const {
    std::vector<Rect> boxes;
    for (const Taken& each : taken_) {
        const Ref<Node> shown = each.node.lock();
        if (shown && !shown->isRemoved() && each.use == use && shown.get() != &node)
            boxes.push_back(shown->contentTransform() * each.box.value_or(shown->localBounds()));
    }
    return boxes;
}

}  // namespace ravel
