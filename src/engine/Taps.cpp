#include "engine/Taps.h"

namespace ravel {
namespace {

/// Maximum distance between two taps of the same series.
constexpr float SAME_SPOT = THUMB / 3;
/// An object that has moved less than this counts as being in the same place, for example while a
/// window comes to rest or a row follows the finger.
constexpr float MOST_DRIFT = 60;
/// An object that moves no faster than this per frame counts as visible while it moves.
constexpr float VISIBLE_SPEED = 2;
/// From this opacity on, an object that fades in can be recognised.
constexpr float READABLE_OPACITY = 0.4F;

bool isGround(const Node& node) {
    const auto* group = dynamic_cast<const Group*>(&node);
    return group && group->isScrolling;
}

}  // namespace

Taps::Tap Taps::begin(Vec2 point, const Node* control) {
    const int now = frames_.now();
    std::erase_if(recent_, [now](const auto& series) { return now - series->last > REST; });
    std::shared_ptr<Series> series = seriesAt(point);
    // If the player has moved on to the next button, a new series starts, but it keeps the time of
    // the first tap.
    const bool isBeside = series && series->pressed && control && !series->pressed->contains(point);
    if (!series || isBeside) {
        const int began = series ? series->began : now;
        series =
            recent_.emplace_back(std::make_shared<Series>(Series{.spot = point, .began = began}));
    }
    // On a wide button, the next tap may be far from the last one or come from the other thumb. It
    // is still a repeated tap, so the new series takes over the pressed area.
    if (control && !series->pressed) {
        const Rect button = control->contentBounds();
        const auto same = std::ranges::find_if(recent_, [&](const auto& each) {
            const bool isOnIt =
                button.contains(each->spot) || each->control.lock().get() == control;
            return each->pressed && each->pressed->contains(point) && isOnIt;
        });
        if (same != recent_.end()) series->pressed = (*same)->pressed;
    }
    series->spot = point;  // the series follows the finger
    series->last = now;
    const bool isHurried = now - series->tapped < NOTICE;
    series->tapped = now;
    const Reach reachOfSpent = isHurried ? Reach::Nothing : Reach::Ground;
    return {series, now, series->pressed.has_value(),
            now < series->spentUntil ? reachOfSpent : Reach::All};
}

std::shared_ptr<Taps::Series> Taps::seriesAt(Vec2 point) const {
    std::shared_ptr<Series> nearest;
    for (const auto& series : recent_) {
        if (dist2(series->spot, point) <
            (nearest ? dist2(nearest->spot, point) : SAME_SPOT * SAME_SPOT))
            nearest = series;
    }
    return nearest;
}

void Taps::end(const Tap& tap, const Touch& touch) {
    tap.series->last = frames_.now();
    // A player who drags or scrolls is looking at the screen, so the series of quick taps is over.
    if (dist2(touch.point, touch.start) >= SLIP * SLIP) std::erase(recent_, tap.series);
}

void Taps::press(Series& series, const Node* node) {
    const bool isControl = node && node->isControl;
    if (isControl) series.control = node->weak_from_this();
    series.pressed = isControl ? node->contentBounds().united(Rect::around(series.spot, {}))
                               : Rect::around(series.spot, {2 * SAME_SPOT, 2 * SAME_SPOT});
}

void Taps::spend(Series& series, const Node* node, Spent how) const {
    press(series, node);
    series.spentUntil =
        how == Spent::UntilPause ? std::numeric_limits<int>::max() : frames_.now() + INSISTENCE;
}

void Taps::spendAll() {
    for (const auto& series : recent_) spend(*series, nullptr, Spent::UntilPause);
}

bool Taps::canMean(const Tap& tap, const Node& node) {
    if (!wasSeen(node, tap.began)) return false;
    if (tap.reach != Reach::All && !isGround(node)) return false;
    if (node.guard_ != TapGuard::HastyPayment) return true;
    const bool wasThere = node.lastUnseenFrame_ <= tap.series->began;
    return !tap.isRepeated && (wasThere || tap.began - node.lastUnseenFrame_ >= INSISTENCE);
}

bool Taps::wasSeen(const Node& node, int frame) {
    return node.guard_ == TapGuard::None || frame - node.lastUnseenFrame_ >= NOTICE;
}

void Taps::watch(const Ref<Node>& node) {
    node->lastUnseenFrame_ = frames_.now();
    const Vec2 place = node->localToContent({});
    guarded_.push_back({node, place, place});
}

void Taps::look(bool isLocked) {
    std::erase_if(guarded_, [&](Watched& each) {
        const Ref<Node> node = each.node.lock();
        if (!node || node->isRemoved()) return true;
        const Vec2 place = node->localToContent({});
        const bool isThere = dist2(each.place, place) < MOST_DRIFT * MOST_DRIFT;
        const bool isCreeping = dist2(each.last, place) < VISIBLE_SPEED * VISIBLE_SPEED;
        each.last = place;
        if (!isThere || isCreeping) each.place = place;
        if (isLocked || !isThere || node->opacity() < READABLE_OPACITY)
            node->lastUnseenFrame_ = frames_.now();
        return false;
    });
}

}  // namespace ravel
