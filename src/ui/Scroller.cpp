#include "ui/Scroller.h"

namespace ravel {
namespace {

// What is left of the speed after a frame: between the ends, and beyond them.
constexpr float FRICTION = 0.92F;
constexpr float BRAKE = 0.5F;
/// The share of the way to an end or a goal that is made in a frame.
constexpr float PULL = 0.25F;
/// So far beyond an end the content no longer follows the finger.
constexpr float MOST_GIVE = 160;
constexpr float AT_REST = 0.3F;
/// Who touches what moves faster than this wants to stop it, not to press what is passing by.
constexpr float TOO_FAST_TO_TAP = 6;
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
        if (!finger_) goal_ = limited(goal_.value_or(offset_) - wheel.notches * WAY_OF_A_NOTCH);
    });
    game.stage.touched.connect(scope, [this](const Touch& touch) { follow(touch); });
    scope.every(frames(1), [this] { step(); });
    setOffset(0);
}

void Scroller::setLength(float length) {
    length_ = length;
    setOffset(limited(offset_));
}

void Scroller::setSize(Vec2 size) {
    window = Rect::around({}, size);
    setOffset(limited(offset_));
}

float Scroller::maxOffset() const { return std::max(minOffset(), length_ - along(window.size())); }

float Scroller::minOffset() const {
    return isCentred ? std::min(0.F, (length_ - along(window.size())) / 2) : 0;
}

void Scroller::jumpTo(float place) {
    glideTo(place);
    setOffset(*goal_);
}

void Scroller::glideTo(float place) { goal_ = limited(place - along(window.size()) / 2); }

void Scroller::letGo() {
    finger_.reset();
    momentum_.clear();
}

bool Scroller::eventTouch(const Touch& touch) {
    if (!touch.isBegan() || finger_) return false;
    const bool isCaught = std::abs(speed_) > TOO_FAST_TO_TAP;
    finger_ = touch.id;
    fingerPlace_ = touch.point;
    speed_ = 0;
    goal_.reset();
    return isCaught && game_.stage.setFocus(touch.id, catcher_);
}

void Scroller::follow(const Touch& touch) {
    if (touch.id != finger_) return;
    if (touch.isOver()) {
        if (touch.isEnded() && !touch.isTap()) speed_ = -along(momentum_.release());
        return letGo();
    }
    if (std::abs(along(touch.point - touch.start)) >= TAP_DISTANCE)
        game_.stage.setFocus(touch.id, catcher_);

    const Vec2 shift = contentToLocal(touch.point) - contentToLocal(fingerPlace_);
    fingerPlace_ = touch.point;
    momentum_.add(shift);

    // Only the part of the way that leads farther out meets resistance.
    const float wanted = offset_ - along(shift);
    const float free =
        std::clamp(wanted, std::min(offset_, minOffset()), std::max(offset_, maxOffset()));
    const float room = std::max(0.F, MOST_GIVE - std::abs(free - limited(free)));
    const float give = room * (1 - std::exp(-std::abs(wanted - free) / (2 * MOST_GIVE)));
    setOffset(free + std::copysign(give, wanted - free));
}

void Scroller::step() {
    if (finger_) return momentum_.endFrame();
    if (goal_) speed_ = 0;
    const float moved = offset_ + speed_;
    const float rest = limited(goal_.value_or(moved));
    speed_ *= rest == moved ? FRICTION : BRAKE;
    if (std::abs(speed_) < AT_REST) speed_ = 0;
    const bool isThere = std::abs(rest - moved) < AT_REST;
    setOffset(isThere ? rest : std::lerp(moved, rest, PULL));
    if (isThere) goal_.reset();
}

void Scroller::setOffset(float offset) {
    offset_ = offset;
    content->setPosition(Vec2{window.left, window.top} -
                         (axis_ == Axis::X ? Vec2{offset, 0} : Vec2{0, offset}));
}

}  // namespace ravel
