#include "battle/ScreenRoom.h"

#include "ui/SmallHelpManager.h"

namespace ravel {

void ScreenRoom::take(const Ref<Node>& node, Use use, std::optional<Rect> box) {
    std::erase_if(taken_, [](const Taken& old) { return old.node.expired(); });
    taken_.push_back({node, use, box});
}

std::vector<Rect> ScreenRoom::takenFrom(const Node& node) const {
    const auto own =
        std::ranges::find(taken_, &node, [](const Taken& each) { return each.node.lock().get(); });
    std::vector<Rect> boxes;
    for (const Taken& other : taken_) {
        const Ref<Node> shown = other.node.lock();
        const bool isShown = shown && !shown->isRemoved();
        if (isShown && shown.get() != &node && other.use <= own->use)
            boxes.push_back(shown->contentTransform() * other.box.value_or(shown->localBounds()));
    }
    return boxes;
}

Vec2 freePlace(const Rect& wanted, const Rect& room, const std::vector<Rect>& taken,
               const std::vector<Rect>& spares) {
    // The areas are rounded down, because a rounding error can make boxes overlap that only touch.
    const auto hiddenAreas = [&](Vec2 place) {
        const Rect box = Rect::around(place, wanted.size());
        return std::pair(std::floor(hiddenArea(box, taken)), std::floor(hiddenArea(box, spares)));
    };
    const Vec2 first = wanted.centre();
    const bool isFree = hiddenAreas(first) == std::pair(0.F, 0.F);
    if (isFree) return first;
    const Vec2 half = wanted.size() / 2 + Vec2{2, 2};
    std::vector<float> xCandidates{first.x}, yCandidates{first.y};
    for (const std::vector<Rect>* boxes : {&taken, &spares}) {
        for (const Rect& box : *boxes) {
            xCandidates.insert(xCandidates.end(), {box.left - half.x, box.right + half.x});
            yCandidates.insert(yCandidates.end(), {box.top - half.y, box.bottom + half.y});
        }
    }
    std::vector<Vec2> candidates;
    for (const float x : xCandidates) {
        for (const float y : yCandidates)
            candidates.push_back(Vec2{x, y} + Rect::around({x, y}, wanted.size()).shiftInto(room));
    }
    const auto cost = [&](Vec2 place) {
        return std::pair(hiddenAreas(place), dist2(place, first));
    };
    return *std::ranges::min_element(candidates, {}, cost);
}

}  // namespace ravel
