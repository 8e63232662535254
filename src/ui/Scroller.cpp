#include "ui/Scroller.h"

namespace ravel {
namespace {

/// `friction` is the share of the speed that is left after each frame. Below the speed `slowest`,
/// the content stops.
struct Glide {
    float friction, slowest;
};
constexpr Glide ELASTIC{0.92F, 0.1F};
constexpr Glide HARD{0.96F, 2};
/// Share of the overshoot by which the content is pulled back in each frame, and the maximum speed
/// on the way back.
constexpr float PULL = 0.1F;
constexpr float FASTEST_RETURN = 3;
/// Share of the remaining distance that is covered in each frame.
constexpr float APPROACH = 0.25F;
constexpr float CLOSE_ENOUGH = 0.3F;
constexpr float DISTANCE_PER_NOTCH = 110;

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
        if (!finger_)
            goal_ = withinEnds(goal_.value_or(offset_) - wheel.notches * DISTANCE_PER_NOTCH);
    });
    game.stage.touched.connect(scope, [this](const Touch& touch) { followFinger(touch); });
    scope.every(frames(1), [this] { step(); });
    setOffset(0);
}

void Scroller::setLength(float length) {
    length_ = length;
    setOffset(withinEnds(offset_));
}

void Scroller::setSize(Vec2 size) {
    window = Rect::around({}, size);
    setOffset(withinEnds(offset_));
}

float Scroller::maxOffset() const { return std::max(minOffset(), length_ - along(window.size())); }

float Scroller::minOffset() const {
    return isCentred ? std::min(0.F, (length_ - along(window.size())) / 2) : 0;
}

float Scroller::limited(float offset) const {
    const float past = length_ - along(window.size()) + pullIn;
    return pullIn > 0 && past > 0 ? std::clamp(offset, -pullIn, past) : withinEnds(offset);
}

void Scroller::jumpTo(float place) {
    goal_ = centringOffset(place);
    setOffset(*goal_);
}

void Scroller::glideTo(float place) { seek(centringOffset(place)); }

void Scroller::reveal(float place, float width) {
    const float first = place + width / 2 - along(window.size());
    seek(withinEnds(std::clamp(offset_, first, std::max(first, place - width / 2))));
}

void Scroller::seek(float offset) {
    const bool isAskedByTouch = game_.stage.touchedNode() != nullptr;
    if (!finger_ || isAskedByTouch) goal_ = offset;
}

void Scroller::slideTo(float place, Duration time) {
    if (finger_) return;
    goal_.reset();
    const auto slide = [this, from = offset_, to = centringOffset(place)](float share) {
        // `step` moves the content by this speed.
        speed_ = std::lerp(from, to, share) - offset_;
    };
    sliding_ = scope.animate(time, slide, {.ease = Ease::inOutQuint});
}

float Scroller::centringOffset(float place) const {
    return withinEnds(place - along(window.size()) / 2);
}

void Scroller::changeLength(float length) {
    length_ = length;
    const float place = withinEnds(offset_);
    if (!finger_ && place != offset_) goal_ = place;
}

void Scroller::letGo() {
    finger_.reset();
    momentum_.clear();
}

bool Scroller::eventTouch(const Touch& touch) {
    if (touch.isOver() || finger_) return false;
    const bool isCaught = touch.isBegan() && std::abs(speed_) > TOO_FAST_TO_TAP;
    // Elastic content moves once more by its last speed, unless `slideTo` was moving it.
    const bool stopsAtOnce = !isElastic || sliding_.isActive();
    if (stopsAtOnce) speed_ = 0;
    finger_ = touch.id;
    fingerPlace_ = touch.point;
    momentum_.clear();
    isGliding_ = false;
    sliding_.cancel();
    goal_.reset();
    return isCaught && game_.stage.setFocus(touch.id, catcher_);
}

void Scroller::followFinger(const Touch& touch) {
    if (touch.id != finger_) return;
    if (touch.isOver()) {
        if (!isElastic && !touch.isEnded()) momentum_.clear();
        return finger_.reset();
    }
    if (std::abs(along(touch.point - touch.start)) >= TAP_DISTANCE) {
        game_.stage.setFocus(touch.id, catcher_);
        goal_.reset();  // the strip may have been gliding towards the touched object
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
        // If the finger has moved on beyond a hard end, it must come back as far before the content
        // moves again.
        speed_ = wanted - offset_;
        return;
    }
    if (!isElastic) speed_ = offset_ - before;  // a hard end stops the movement
    if (overshoot() > 0) speed_ = std::max(speed_, -FASTEST_RETURN);
    if (overshoot() < 0) speed_ = std::min(speed_, FASTEST_RETURN);
    const Glide glide = isElastic ? ELASTIC : HARD;
    speed_ = isGliding_ ? speed_ * glide.friction : momentum_.release().x;
    // Slow content hasn't always come to rest: beyond its end, it may only be changing direction.
    isGliding_ =
        std::abs(speed_) >= glide.slowest || (isGliding_ && std::abs(overshoot()) >= CLOSE_ENOUGH);
    if (isGliding_) return;
    speed_ = 0;
    if (std::abs(overshoot()) < CLOSE_ENOUGH) setOffset(limited(offset_));
}

void Scroller::approach() {
    sliding_.cancel();
    speed_ = 0;
    momentum_.clear();  // otherwise the content would glide on with the speed of the last drag
    const float goal = limited(*goal_);
    const bool isThere = std::abs(goal - offset_) < CLOSE_ENOUGH;
    setOffset(isThere ? goal : std::lerp(offset_, goal, APPROACH));
    if (isThere) goal_.reset();
}

void Scroller::setOffset(float offset) {
    offset_ = offset;
    content->setPosition(Vec2{window.left, window.top} -
                         (axis_ == Axis::X ? Vec2{offset, 0} : Vec2{0, offset}));
}

}  // namespace ravel
