#include "engine/Stage.h"

#include "engine/Log.h"

namespace ravel {

Stage::Stage(Clock& frames)
    : log_(frames.log()), taps_(frames), lock_([this](bool isLocked) {
          if (isLocked) cancelTouches();
      }) {
    onPlaced(this, &frames);
}

Stage::~Stage() { removeChildren(); }

void Stage::touch(Touch::Phase phase, int id, Vec2 point) {
    if (phase == Touch::Phase::Began) {
        if (lock_.isHeld()) {
            // Taps before a change of scene no longer matter after it, so this series of taps isn't
            // ignored any more.
            taps_.begin(point, nullptr).series->spentUntil = 0;
            return;
        }
        if (fingers_.contains(id)) touch(Touch::Phase::Cancelled, id, fingers_[id].point);
        fingers_[id] = {point, point, taps_.begin(point, controlAt(point)), {}, {}};
    }
    const auto found = fingers_.find(id);
    if (found == fingers_.end()) return;

    found->second.point = point;
    const Finger finger = found->second;
    const Touch touch{phase, id, point, finger.start, finger.taker.lock().get()};
    if (touch.isOver()) {
        fingers_.erase(found);
        taps_.end(finger.tap, touch);
    }
    // A listener may cancel the touches of other fingers. Their last phases are then delivered
    // while this delivery is still running, so it is restored afterwards.
    const Delivery outer = delivery_;
    delivery_ = {nullptr, finger.tap};
    log_.runSafely("touch", [&] {
        deliver(rolledBack(touch, finger), finger);
        delivery_.node = nullptr;
        touched.emit(touch);
    });
    delivery_ = outer;
}

Touch Stage::rolledBack(Touch touch, const Finger& finger) {
    const Ref<Node> taker = finger.taker.lock();
    if (touch.isTap() && taker && taker->stage())
        touch.point = touch.start = taker->localToContent({}) + finger.fromTaker;
    return touch;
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
    log_.runSafely("touch", [&] {
        std::vector<Hit> listening;
        hitTest(wheel.point, listening);
        for (const Hit& hit : listening) {
            if (hit.missedBy == 0 && hit.node->offer(wheel)) return;
        }
    });
}

bool Stage::key(const Key& key) {
    // While touches are locked, keys count as handled. Otherwise a phone would close the game when
    // its back key is pressed.
    if (lock_.isHeld()) return true;
    bool isHandled = false;
    log_.runSafely("touch", [&] { isHandled = handleKey(key); });
    return isHandled;
}

const Node* Stage::controlAt(Vec2 point) {
    std::vector<Hit> listening;
    hitTest(point, listening);
    const auto first = std::ranges::find_if(listening, [](const Hit& hit) {
        return hit.missedBy == 0 && (hit.node->isControl || hit.node->isTakingAll());
    });
    const bool isThere = first != listening.end() && first->node->isControl;
    return isThere ? first->node.get() : nullptr;
}

const Node* Stage::takerAt(Vec2 point) {
    std::vector<Hit> listening;
    hitTest(point, listening);
    const auto first = std::ranges::find_if(listening, [&](const Hit& hit) {
        return (hit.node->isControl || hit.node->isTakingAll()) && isNearest(hit, listening);
    });
    return first == listening.end() ? nullptr : first->node.get();
}

bool Stage::isNearest(const Hit& hit, const std::vector<Hit>& all) {
    if (hit.missedBy == 0) return true;
    const Vec2 middle = hit.node->contentBounds().centre();
    for (const Hit& other : all) {
        // The layer `other` covers all controls that follow in the list, so these don't count.
        if (!other.node->isControl && other.node->isTakingAll()) return true;
        // Another control is nearer. It doesn't count if it is so large that this small one lies on
        // it.
        if (other.node->isControl && other.missedBy < hit.missedBy &&
            !other.node->contentBounds().contains(middle))
            return false;
    }
    return true;
}

Callback Stage::spendTaps(Spent how) {
    const std::shared_ptr<Taps::Series>& series = delivery_.tap.series;
    // Without a series, no touch is being delivered, so there are no taps to ignore.
    if (!series) return [] {};
    taps_.spend(*series, delivery_.node, how);
    // If the finger is still down, the rest of its touch is ignored as well.
    for (auto& [id, finger] : fingers_) {
        if (finger.tap.series == series) finger.tap.reach = Taps::Reach::Nothing;
    }
    return [series] { series->spentUntil = 0; };
}

void Stage::watch(Node& node) {
    taps_.watch(node.shared_from_this());
    letGoOf(node);  // fingers that are down on the node have pressed its former meaning
}

void Stage::letGoOf(const Node& node) {
    for (auto& [id, finger] : fingers_) {
        if (finger.taker.lock().get() == &node) finger.taker.reset();
    }
}

void Stage::rememberPress(const Node& node, const Touch& touch, Taps::Series& series) {
    if (!node.isControl || !node.isPress(touch)) return;
    Taps::press(series, &node);
    if (node.guard_ == TapGuard::HastyPayment)
        letGoOf(node);  // otherwise a second finger could pay again
}

void Stage::deliver(const Touch& touch, const Finger& finger) {
    const auto give = [&](Node& node, const Touch& what) {
        delivery_.node = &node;
        const bool isTaken = node.offer(what);
        const auto found = fingers_.find(what.id);
        if (isTaken && what.isBegan() && found != fingers_.end()) {
            found->second.taker = node.weak_from_this();
            found->second.fromTaker = what.point - node.localToContent({});
        }
        return isTaken;
    };
    const Ref<Node> focus = finger.focus.lock();
    const bool isHeld = focus && focus->stage() == this;
    if (finger.tap.reach == Taps::Reach::Nothing) {
        // The object with the focus has to learn that the touch is over.
        if (isHeld && touch.isOver())
            give(*focus, {Touch::Phase::Cancelled, touch.id, touch.point, touch.start});
        return;
    }
    if (isHeld) {
        rememberPress(*focus, touch, *finger.tap.series);
        give(*focus, touch);
        return;
    }
    std::vector<Hit> listening;
    if (!hitTest(touch.point, listening) && isTouchable())
        listening.push_back({shared_from_this()});
    // The object that took the beginning of the touch also gets its end, even if the object has
    // shrunk or moved away meanwhile.
    const Ref<Node> taker = finger.taker.lock();
    const bool isThere = dist2(touch.point, touch.start) < SLIP * SLIP;
    if (touch.isEnded() && isThere && taker && taker->isControl && taker->opacity() > 0)
        listening.insert(listening.begin(), {taker});
    for (const Hit& hit : listening) {
        if (!isNearest(hit, listening)) continue;
        // `taker` needs no check, because the player meant it when the finger came down.
        if (hit.node != taker && !Taps::canMean(finger.tap, *hit.node)) return;
        rememberPress(*hit.node, touch, *finger.tap.series);
        if (give(*hit.node, touch)) return;
    }
}

}  // namespace ravel
