/*
 * Moves a step counter on and gives timers and animations their turn. Callbacks may append to
 * either list while it is walked, so the loops go by index up to a count taken beforehand. Entries
 * that are over or null stay in place until a second pass closes the gaps.
 */
#include "engine/Clock.h"

#include <algorithm>

#include "engine/Animation.h"
#include "engine/Log.h"

namespace ravel {

// Animations aren't owned and may outlive the clock, so their pointers back to it are cleared.
Clock::~Clock() {
    for (const auto& timer : timers_) timer->cancel();
    for (Animation* animation : animations_) {
        if (animation) animation->drivenBy_ = nullptr;
    }
}

void Clock::step() {
    ++now_;
    stepTimers();
    stepAnimations();
}

int Clock::timerCount() const {
    return static_cast<int>(std::count_if(timers_.begin(), timers_.end(),
                                          [](const auto& timer) { return !timer->isOver(); }));
}

void Clock::stepTimers() {
    for (std::size_t i = 0, count = timers_.size(); i < count; ++i) {
        // The reference survives growth of `timers_`, because the timer itself lives on the heap.
        Timer& timer = *timers_[i];
        if (timer.isOver()) continue;
        bool hasReturned = false;
        log_.runSafely("timer", [&] {
            timer.step();
            hasReturned = true;
        });
        // The flag stays false if the step threw.
        if (!hasReturned) timer.cancel();
    }
    // Finished timers are destroyed only after `timers_` has been tidied up, because destroying the
    // objects that they have captured may start new timers.
    std::vector<std::shared_ptr<Timer>> finished;
    finished.reserve(timers_.size() - timerCount());
    std::size_t kept = 0;
    for (auto& timer : timers_) {
        if (timer->isOver()) {
            finished.push_back(std::move(timer));
        } else {
            // For a finished A followed by B and C, B swaps into slot 0 and C into slot 1, so the
            // resize drops only an empty pointer.
            timers_[kept++].swap(timer);
        }
    }
    timers_.resize(kept);
}

void Clock::stepAnimations() {
    for (std::size_t i = 0, count = animations_.size(); i < count; ++i) {
        Animation* animation = animations_[i];
        // Checked at its turn, since an animation before it may have stopped it or made it leave.
        if (animation && animation->isPlaying())
            log_.runSafely("timer", [&] { animation->advance(); });
    }
    std::size_t kept = 0;
    for (Animation* animation : animations_) {
        if (!animation) continue;
        // The animation keeps its own slot number, which must follow when it moves up.
        animation->indexOnClock_ = kept;
        animations_[kept++] = animation;
    }
    animations_.resize(kept);
}

}  // namespace ravel
