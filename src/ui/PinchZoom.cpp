#include "ui/PinchZoom.h"

#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float ZOOM_PER_NOTCH = 1.1F;

/// If a touch moves the view by more than this, it counts as panning.
constexpr float JITTER = 3;

/// If `glideTo` hasn't moved the view for so many frames, the battle is paused. In slow motion it
/// moves the view in every fifth frame.
constexpr int PAUSED = 10;

struct Grip {
    Vec2 centre;
    float spread = 0;
};

Grip gripOf(const std::map<int, Vec2>& fingers) {
    const auto count = static_cast<float>(fingers.size());
    Grip grip;
    for (const auto& [id, point] : fingers) grip.centre += point / count;
    for (const auto& [id, point] : fingers) grip.spread += (point - grip.centre).length() / count;
    return grip;
}

}  // namespace

PinchZoom::PinchZoom(Game& game, Scope& scope, Ref<Group> view, Limits limits)
    : game_(game), view_(std::move(view)), limits_(limits) {
    view_->isScrolling = true;
    view_->add<TouchArea>()->toBack();
    const Handle listener =
        view_->onTouch([this](const Touch& touch) { return eventTouch(touch); });
    const Handle wheel = view_->onWheel([this](const Wheel& turn) { eventWheel(turn); });
    scope.onEnd([listener, wheel] {
        listener.cancel();
        wheel.cancel();
    });
    // The view adapts to the screen's size even after the scope has ended, because the field stays
    // visible behind the result of a battle.
    followScreen(game, *view_, [this, least = smallestScale()]() mutable {
        // If the view was zoomed out completely, it stays so in the new size.
        const bool wasZoomedOut = view_->xScale <= least;
        least = smallestScale();
        lookAt(view_->transform().inverse() * SCREEN_CENTRE, wasZoomedOut ? 0 : view_->xScale);
    });
    scope.every(frames(1), [this] { glide(); });
}

void PinchZoom::addListener(Scope& scope, Node& object, Callback onTap, bool isPreferred) {
    object.isControl = true;
    // This listener returns false, so that the view gets the touch as well.
    const Handle listener =
        object.onTouch([=, this, onTap = scope.whileActive(std::move(onTap))](const Touch& touch) {
            if (!touch.isBegan() || !fingers_.empty() || suspended_.isHeld()) return false;
            if (speed_.length() > TOO_FAST_TO_TAP) return false;
            if (tapped_ && (isPreferred_ || !isPreferred)) return false;
            tapped_ = onTap;
            isPreferred_ = isPreferred;
            return false;
        });
    scope.onEnd([listener] { listener.cancel(); });
}

Token PinchZoom::suspend() {
    for (const auto& [id, point] : fingers_) game_.stage.setFocus(id, nullptr);
    fingers_.clear();
    speed_ = {};
    tapped_ = nullptr;
    return suspended_.take();
}

bool PinchZoom::capture(Scope& scope, int id, std::function<void(const Touch&)> listener) {
    if (captor_ && !captor_->isRemoved()) return false;
    // The captor is an empty group, which can't be hit, so it gets only the finger whose focus it
    // has.
    captor_ = scope.own(view_->add<Group>());
    captor_->onTouch([this, still = suspend(), listener = std::move(listener)](const Touch& touch) {
        if (touch.isOver()) captor_->removeSelf();
        listener(touch);
        return true;
    });
    if (!game_.stage.setFocus(id, captor_)) captor_->removeSelf();
    return !captor_->isRemoved();
}

bool PinchZoom::isInReach(Vec2 onScreen) const {
    const Node* taker = game_.stage.takerAt(onScreen);
    const Node* owner = taker;
    while (owner && owner != view_.get()) owner = owner->parent();
    return game_.screen.visible().contains(onScreen) && (!taker || owner);
}

Affine PinchZoom::widest() const {
    const float scale = smallestScale();
    return Affine::of(SCREEN_CENTRE - limits_.content.centre() * scale, 0, {scale, scale});
}

void PinchZoom::lookAt(Vec2 point, float scale) {
    speed_ = {};
    view_->setScale(std::max(smallestScale(), scale));
    view_->setPosition(SCREEN_CENTRE - point * view_->xScale);
    stopAtLine();
}

Handle PinchZoom::glideTo(Scope& scope, Vec2 point, float scale, Duration time, Motion motion) {
    // Moves the view to the goal and back, in order to find out where the edges would stop it.
    const Vec2 place = view_->position();
    const float size = view_->xScale;
    lookAt(point, scale);
    const Vec2 lastPlace = view_->position();
    const float lastSize = view_->xScale;
    view_->setPosition(place);
    view_->setScale(size);
    framesSinceStep_ = 0;
    glide_ = scope.animate(
        time,
        [=, this, still = suspend()](float share) {
            framesSinceStep_ = 0;
            const float now = std::lerp(size, lastSize, share);
            lookAt((SCREEN_CENTRE - lerp(place, lastPlace, share)) / now, now);
        },
        motion);
    return glide_;
}

bool PinchZoom::isMoving() const {
    const bool isDragged = isMoved_ && !fingers_.empty();
    const bool isGliding = glide_.isActive() && framesSinceStep_ < PAUSED;
    return isGliding || isDragged || speed_ != Vec2{};
}

bool PinchZoom::eventTouch(const Touch& touch) {
    if (suspended_.isHeld()) return true;
    if (touch.isBegan()) land(touch);
    if (!fingers_.contains(touch.id)) return true;

    const bool isAlone = fingers_.size() == 1;  // checked before `lift` removes the finger
    if (touch.isMoved()) follow(touch.id, touch.point);
    isTap_ = isTap_ && dist2(touch.point, touch.start) < TAP_DISTANCE * TAP_DISTANCE;
    if (touch.isBegan() || (touch.isMoved() && !isTap_)) taken.emit();
    const Vec2 shift = view_->position() - gripped_;
    if (!isTap_ && std::max(std::abs(shift.x), std::abs(shift.y)) > JITTER) isMoved_ = true;
    if (touch.isOver()) lift(touch);

    const Callback tapped = tapped_;
    if (touch.isOver()) tapped_ = nullptr;
    const bool isTap = isTap_ && touch.isEnded();
    Touch passed = touch;
    if (touch.isEnded() && isMoved_) passed.phase = Touch::Phase::Cancelled;
    if (isAlone) relay.emit(passed);
    if (isTap && tapped) tapped();
    return true;
}

void PinchZoom::land(const Touch& touch) {
    fingers_[touch.id] = touch.point;
    game_.stage.setFocus(touch.id, view_);
    speed_ = {};
    momentum_.clear();
    gripped_ = view_->position();
    isTap_ = fingers_.size() == 1;
    isMoved_ = !isTap_;
}

void PinchZoom::lift(const Touch& touch) {
    fingers_.erase(touch.id);
    const Vec2 speed = momentum_.release();
    if (fingers_.empty() && touch.isEnded() && !isTap_) speed_ = speed;
}

void PinchZoom::eventWheel(const Wheel& wheel) {
    if (suspended_.isHeld() || !fingers_.empty()) return;
    taken.emit();
    const float scale = limited(view_->xScale * std::pow(ZOOM_PER_NOTCH, wheel.notches));
    view_->setPosition(wheel.point + (view_->position() - wheel.point) * (scale / view_->xScale));
    view_->setScale(scale);
    speed_ = {};
    stopAtLine();
}

void PinchZoom::follow(int id, Vec2 point) {
    const Grip before = gripOf(fingers_);
    fingers_[id] = point;
    const Grip now = gripOf(fingers_);

    const Vec2 was = view_->position();
    const float scale =
        limited(view_->xScale * (before.spread < 1 ? 1 : now.spread / before.spread));
    view_->setPosition(now.centre + (was - before.centre) * (scale / view_->xScale));
    view_->setScale(scale);
    stopAtLine();
    // While zooming, only the movement of the fingers counts as speed.
    momentum_.add(fingers_.size() == 1 ? view_->position() - was : now.centre - before.centre);
}

void PinchZoom::glide() {
    ++framesSinceStep_;
    if (!fingers_.empty()) return momentum_.endFrame();
    if (speed_ == Vec2{}) return;
    speed_ = speed_ * limits_.glide;
    view_->setPosition(view_->position() + speed_);
    stopAtLine();
    for (float* part : {&speed_.x, &speed_.y}) {
        if (std::abs(*part) < 1) *part = 0;
    }
}

float PinchZoom::smallestScale() const {
    return std::max(game_.screen.GWS / limits_.content.width(), GH / limits_.content.height());
}

float PinchZoom::limited(float scale) const {
    return std::max(smallestScale(), std::min(scale, limits_.maxScale));
}

void PinchZoom::stopAtLine() {
    view_->setScale(std::max(smallestScale(), view_->xScale));
    const Vec2 shift = game_.screen.visible().shiftInto(view_->transform() * limits_.content);
    view_->setPosition(view_->position() - shift);
}

}  // namespace ravel
