#include "engine/Stage.h"

#include "engine/Log.h"

namespace ravel {

Stage::Stage(Clock& frames)
    : log_(frames.log()), lock_([this](bool isLocked) {
          if (isLocked) cancelTouches();
      }) {
    onPlaced(this, &frames);
}

Stage::~Stage() { removeChildren(); }

void Stage::touch(Touch::Phase phase, int id, Vec2 point) {
    if (phase == Touch::Phase::Began) {
        if (lock_.isHeld()) return;
        if (fingers_.contains(id)) touch(Touch::Phase::Cancelled, id, fingers_[id].point);
        fingers_[id] = {point, point, {}};
    }
    const auto finger = fingers_.find(id);
    if (finger == fingers_.end()) return;

    finger->second.point = point;
    const Touch touch{phase, id, point, finger->second.start};
    const Ref<Node> focus = finger->second.focus.lock();
    if (touch.isOver()) fingers_.erase(finger);
    log_.guard("touch", [&] {
        deliver(touch, focus);
        touched.emit(touch);
    });
}

void Stage::cancelTouches() {
    while (!fingers_.empty()) {
        const auto& [id, finger] = *fingers_.begin();
        touch(Touch::Phase::Cancelled, id, finger.point);
    }
}

bool Stage::setFocus(int id, const Ref<Node>& node) {
    const auto finger = fingers_.find(id);
    if (finger == fingers_.end()) return false;
    finger->second.focus = node;
    return true;
}

void Stage::wheel(const Wheel& wheel) {
    if (lock_.isHeld()) return;
    log_.guard("touch", [&] {
        std::vector<Hit> listening;
        hitTest(wheel.point, listening);
        for (const Hit& hit : listening) {
            if (hit.missedBy == 0 && hit.node->offer(wheel)) return;
        }
    });
}

bool Stage::key(const Key& key) {
    // A locked key counts as handled, or a phone would close the game for its back key.
    if (lock_.isHeld()) return true;
    bool isHandled = false;
    log_.guard("touch", [&] { isHandled = hear(key); });
    return isHandled;
}

bool Stage::isMeant(const Hit& hit, const std::vector<Hit>& all) {
    if (hit.missedBy == 0) return true;
    const Vec2 middle = hit.node->contentBounds().centre();
    for (const Hit& other : all) {
        // A control that a window covers is no rival.
        if (!other.node->isControl && other.node->isTakingAll()) return true;
        // Nor is the large control on which a small one lies.
        if (other.node->isControl && other.missedBy < hit.missedBy &&
            !other.node->contentBounds().contains(middle))
            return false;
    }
    return true;
}

void Stage::deliver(const Touch& touch, const Ref<Node>& focus) {
    if (focus && focus->stage() == this) {
        focus->offer(touch);
        return;
    }
    std::vector<Hit> listening;
    if (!hitTest(touch.point, listening) && isTouchable())
        listening.push_back({shared_from_this()});
    for (const Hit& hit : listening) {
        if (isMeant(hit, listening) && hit.node->offer(touch)) return;
    }
}

}  // namespace ravel
