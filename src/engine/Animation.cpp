/*
 * Moves an animation through its frames and tells listeners when it reaches its end. `onPlaced`
 * enters it in the list of its clock, and `advance` adds up `timeScale`, sets the frame and sends
 * `stepped`. `atEnd` and `clipEnd` listen to that signal and read `hasSteppedToEnd_`, so the flag
 * must be set before the signal is sent.
 */
#include "engine/Animation.h"

namespace ravel {

void Animation::setFrame(int frame) {
    // A remainder can be negative in C++, hence the second modulo: with 10 frames, frame 0 gives
    // (-1 + 10) % 10 + 1 = 10.
    frame_ = ((frame - 1) % numFrames_ + numFrames_) % numFrames_ + 1;
}

void Animation::setProgress(double share) {
    frame_ = 1 + static_cast<int>((numFrames_ - 1) * std::clamp(share, 0.0, 1.0));
}

bool Animation::isAtEnd() const {
    // With 20 frames and a `timeScale` of 2.5, this is true from frame 17.
    return static_cast<float>(numFrames_ - frame_) <= std::max(1.F, std::ceil(timeScale));
}

Handle Animation::atEnd(Callback callback) {
    if (isRemoved()) return {};
    const auto self = std::make_shared<Handle>();
    return *self = stepped.connect([this, self, callback = std::move(callback)] {
        if (!hasSteppedToEnd_) return;
        // Cancelled before the callback, so that it can't be called twice.
        self->cancel();
        callback();
    });
}

void Animation::restart(int numFrames) {
    numFrames_ = std::max(1, numFrames);
    frame_ = 1;
    partOfFrame_ = 0;
}

void Animation::advance() {
    // Fractions are carried over: at 0.4, the third step reaches 1.2, plays one frame and keeps
    // 0.2.
    partOfFrame_ += timeScale;
    const auto wholeFrames = static_cast<int>(partOfFrame_);
    if (wholeFrames == 0) return;
    partOfFrame_ -= static_cast<float>(wholeFrames);
    framesPlayed_ += wholeFrames;
    const int next = frame_ + wholeFrames;
    const bool hasFinished = isLooping ? next > numFrames_ : next >= numFrames_;
    const bool comesToRest = hasFinished && !isLooping;
    setFrame(comesToRest ? numFrames_ : next);
    if (comesToRest) pause();
    if (isRemovedAtEnd && isAtEnd()) {
        const Ref<Node> self = shared_from_this();
        return removeSelf();
    }
    if (stepped.isEmpty() && finishedRun.isEmpty()) return;
    hasSteppedToEnd_ = isAtEnd();
    const Ref<Node> self = shared_from_this();  // a listener may remove this animation
    stepped.emit();
    if (hasFinished) finishedRun.emit();
}

void Animation::onPlaced(Stage* stage, Clock* clock) {
    Node::onPlaced(stage, clock);
    if (clock == drivenBy_) return;
    leaveClock();
    if (!clock) return;
    drivenBy_ = clock;
    indexOnClock_ = clock->animations_.size();
    clock->animations_.push_back(this);
}

void Animation::leaveClock() {
    // The slot is emptied, not erased, because erasing would shift the indexes of the animations
    // after it.
    if (drivenBy_) drivenBy_->animations_[indexOnClock_] = nullptr;
    drivenBy_ = nullptr;
}

Wait clipEnd(Ref<Animation> animation) {
    return Wait([animation = std::move(animation)](Scope& waiting, const Callback& done) {
        if (animation->isRemoved()) return done();
        // Captures a plain pointer, since a `Ref` held by the animation's own signal would keep it
        // alive.
        animation->stepped.connect(waiting, [watched = animation.get(), done] {
            if (watched->hasSteppedToEnd_) done();
        });
        // Checked in the next tick, because the removal may be part of a clean-up that also cancels
        // the waiting task.
        waiting.every(ticks(1), [animation, done] {
            if (animation->isRemoved()) done();
        });
    });
}

}  // namespace ravel
