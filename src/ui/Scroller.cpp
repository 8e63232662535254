#include "ui/Scroller.h"

namespace ravel {
namespace {

/// How a glide ends: what is left of its speed after a frame, and the speed at which it stops.
struct Glide {
    float friction, slowest;
};
constexpr Glide ELASTIC{0.92F, 0.1F};
constexpr Glide HARD{0.96F, 2};
/// The share of its overshoot by which the content is pulled back in a frame, and the speed that it
/// may keep on its way back.
constexpr float PULL = 0.1F;
constexpr float FASTEST_RETURN = 3;
/// The share of the way to a goal that is made in a frame.
constexpr float APPROACH = 0.25F;
constexpr float IS_THERE = 0.3F;
constexpr float WAY_OF_A_NOTCH = 110;

}  // namespace

Scroller::Scroller(Game& game, Vec2 size, Axis axis)
    : Scoped(game.scope, size),
      content(add<Group>()),
      game_(game),
      axis_(axis),
      catcher_(add<TouchArea>()) {
    isScrolling = true;
    swallowTouches();
    catcher_->onTouch([this](const Touch& touch) { return eventTouch(touch); });
    catcher_->onWheel([this](const Wheel& wheel) {
        if (!finger_) goal_ = filling(goal_.value_or(offset_) - wheel.notches * WAY_OF_A_NOTCH);
    });
    game.stage.touched.connect(scope, [this](const Touch& touch) { follow(touch); });
    scope.every(frames(1), [this] { step(); });
    setOffset(0);
}

void Scroller::setLength(float length) {
    length_ = length;
    setOffset(filling(offset_));
}

void Scroller::setSize(Vec2 size) {
    window = Rect::around({}, size);
    setOffset(filling(offset_));
}

float Scroller::maxOffset() const { return std::max(minOffset(), length_ - along(window.size())); }

float Scroller::minOffset() const {
    return isCentred ? std::min(0.F, (length_ - along(window.size())) / 2) : 0;
}

float Scroller::limited(float offset) const {
    const float past = length_ - along(window.size()) + pullIn;
    return pullIn > 0 && past > 0 ? std::clamp(offset, -pullIn, past) : filling(offset);
}

void Scroller::jumpTo(float place) {
    goal_ = offsetAt(place);
    setOffset(*goal_);
}

void Scroller::glideTo(float place) { seek(offsetAt(place)); }

void Scroller::reveal(float place, float width) {
    const float first = place + width / 2 - along(window.size());
    seek(filling(std::clamp(offset_, first, std::max(first, place - width / 2))));
}

void Scroller::seek(float offset) {
    const bool isAskedByTouch = game_.stage.touchedNode() != nullptr;
    if (!finger_ || isAskedByTouch) goal_ = offset;
}

void Scroller::slideTo(float place, Duration time) {
    if (finger_) return;
    goal_.reset();
    const auto slide = [this, from = offset_, to = offsetAt(place)](float share) {
        speed_ = std::lerp(from, to, share) - offset_;  // `step` goes that way
    };
    sliding_ = scope.animate(time, slide, {.ease = Ease::inOutQuint});
}

float Scroller::offsetAt(float place) const { return filling(place - along(window.size()) / 2); }

void Scroller::changeLength(float length) {
    length_ = length;
    const float place = filling(offset_);
    if (!finger_ && place != offset_) goal_ = place;
}

void Scroller::letGo() {
    finger_.reset();
    momentum_.clear();
}

bool Scroller::eventTouch(const Touch& touch) {
    if (touch.isOver() || finger_) return false;
    const bool isCaught = touch.isBegan() && std::abs(speed_) > TOO_FAST_TO_TAP;
    if (!isElastic) speed_ = 0;
    finger_ = touch.id;
    fingerPlace_ = touch.point;
    momentum_.clear();
    isGliding_ = false;
    if (sliding_.isActive()) speed_ = 0;
    sliding_.cancel();
    goal_.reset();
    return isCaught && game_.stage.setFocus(touch.id, catcher_);
}

void Scroller::follow(const Touch& touch) {
    if (touch.id != finger_) return;
    if (touch.isOver()) {
        if (!isElastic && !touch.isEnded()) momentum_.clear();
        return finger_.reset();
    }
    if (std::abs(along(touch.point - touch.start)) >= TAP_DISTANCE) {
        game_.stage.setFocus(touch.id, catcher_);
        goal_.reset();  // a glide of its own may have brought here what is touched
    }
    speed_ -= along(contentToLocal(touch.point) - contentToLocal(fingerPlace_));
    fingerPlace_ = touch.point;
}

void Scroller::step() {
    if (goal_) return approach();
    if (isElastic) speed_ -= overshoot() * PULL;
    const float before = offset_, wanted = offset_ + speed_;
    setOffset(isElastic ? wanted : limited(wanted));
    if (finger_) {
        momentum_.add({offset_ - before, 0});
        momentum_.endFrame();
        speed_ = wanted - offset_;  // a finger beyond a hard end has to come back first
        return;
    }
    if (!isElastic) speed_ = offset_ - before;  // a hard end stops it
    if (overshoot() > 0) speed_ = std::max(speed_, -FASTEST_RETURN);
    if (overshoot() < 0) speed_ = std::min(speed_, FASTEST_RETURN);
    const Glide glide = isElastic ? ELASTIC : HARD;
    speed_ = isGliding_ ? speed_ * glide.friction : momentum_.release().x;
    isGliding_ = std::abs(speed_) >= glide.slowest ||
                 (isGliding_ && std::abs(overshoot()) >= IS_THERE);  // it only turns round there
    if (isGliding_) return;
    speed_ = 0;
    if (std::abs(overshoot()) < IS_THERE) setOffset(limited(offset_));
}

void Scroller::approach() {
    sliding_.cancel();
    speed_ = 0;
    momentum_.clear();  // or the glide would follow that the finger has begun
    const float goal = limited(*goal_);
    const bool isThere = std::abs(goal - offset_) < IS_THERE;
    setOffset(isThere ? goal : std::lerp(offset_, goal, APPROACH));
    if (isThere) goal_.reset();
}

void Scroller::setOffset(float offset) {
    offset_ = offset;
    content->setPosition(Vec2{window.left, window.top} -
                         (axis_ == Axis::X ? Vec2{offset, 0} : Vec2{0, offset}));
}

}  // namespace ravel
