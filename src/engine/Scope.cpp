/*
 * Implements a scope as a list of activities. Timers go to the clock that fits their unit and are
 * adopted by the scope, while end callbacks and kept objects are held by the scope itself.
 * `Members` is that list and also an activity, so a child scope is one more entry in its parent's
 * list, and cancelling it cancels its entries from the newest to the oldest.
 */
#include "engine/Scope.h"

#include <utility>

#include "engine/Node.h"

namespace ravel {
namespace {

class EndCallback final : public Activity {
public:
    explicit EndCallback(Callback callback) : callback_(std::move(callback)) {}

private:
    void onOver() override {
        // The local variable keeps the callable alive during the call. A moved-from std::function
        // has no guaranteed value, hence the reset.
        const Callback callback = std::move(callback_);
        callback_ = nullptr;  // what it has captured ends with this function
        if (callback) callback();
    }
    Callback callback_;
};

class OneShot final : public Clock::Timer {
public:
    OneShot(int steps, Callback callback) : stepsLeft_(steps), callback_(std::move(callback)) {}

    void step() override {
        if (--stepsLeft_ > 0) return;
        // Comes before the callback, so the timer is already finished while the callback runs.
        // `Stepper` does it the other way round.
        finish();
        callback_();
    }

private:
    int stepsLeft_;
    Callback callback_;
};

class Repeater final : public Clock::Timer {
public:
    // Counts in thirds of a millisecond, because a frame lasts 33 1/3 ms. A period of 50 ms then
    // calls back after 2, 3, 5 and 6 frames instead of every two frames.
    Repeater(Duration period, Callback callback)
        : stepLength_(period.unit == Duration::Unit::Milliseconds ? 100 : 3),
          period_(std::max(stepLength_, period.count * 3)),
          callback_(std::move(callback)) {}

    void step() override {
        passed_ += stepLength_;
        if (passed_ < period_) return;
        // The remainder carries over: with 50 ms, 200 minus 150 leaves 50, and the next step
        // reaches exactly 150. It stays below `period_`, so one subtraction is enough.
        passed_ -= period_;
        callback_();
    }

private:
    // Must be declared before `period_`, whose initial value is computed from it.
    int stepLength_;
    int period_;
    int passed_ = 0;
    Callback callback_;
};

class Stepper final : public Clock::Timer {
public:
    Stepper(int steps, std::function<void(Step)> callback)
        : steps_(steps), callback_(std::move(callback)) {}

    void step() override {
        // The count starts at 1, so it doesn't meet a `steps_` of 0 and the timer runs on.
        const bool isEnded = ++time_ == steps_;
        callback_({time_, isEnded});
        if (isEnded) finish();
    }

private:
    int steps_;
    int time_ = 0;
    std::function<void(Step)> callback_;
};

}  // namespace

class Scope::Members final : public Activity {
public:
    void add(const std::shared_ptr<Activity>& activity, bool isHeld) {
        if (isOver()) return activity->cancel();
        if (entries_.size() == entries_.capacity()) makeRoom();
        entries_.push_back({activity, isHeld ? activity : nullptr});
    }

    void cancelAll() {
        while (!entries_.empty()) {
            // Locked before the entry is popped, because the entry may hold the last reference.
            // Popping before cancelling lets callbacks change the list; the loop also cancels what
            // they add during a `clear`.
            const auto activity = entries_.back().seen.lock();
            entries_.pop_back();
            if (activity) activity->cancel();
        }
    }

private:
    struct Entry {
        std::weak_ptr<Activity> seen;
        std::shared_ptr<Activity> held;
    };

    void onOver() override { cancelAll(); }

    // Removes finished entries before the list grows. A task that waits in every tick therefore
    // never needs more than one entry.
    void makeRoom() {
        std::erase_if(entries_, [](const Entry& entry) { return !Handle(entry.seen).isActive(); });
        // If 5 of 8 entries are still active, the capacity becomes 16; with 4 of 8 it stays, since
        // half the places are free again.
        if (2 * entries_.size() > entries_.capacity()) entries_.reserve(2 * entries_.capacity());
    }

    std::vector<Entry> entries_;
};

Scope::Scope(Clock& ticks, Clock& frames)
    : ticks_(ticks), frames_(frames), members_(std::make_shared<Members>()) {}

Scope::Scope(Scope& parent) : Scope(parent, parent.ticks_) {}

// The parent only observes `members_` and doesn't keep a destroyed child's list alive. If the
// parent has already ended, the new scope is ended from the start.
Scope::Scope(Scope& parent, Clock& ticks) : Scope(ticks, parent.frames_) { parent.adopt(members_); }

// Cancelling an activity may destroy this scope, so a copy of the pointer keeps `members_` alive
// until all are cancelled.
void Scope::end() { std::shared_ptr(members_)->cancel(); }
void Scope::clear() { std::shared_ptr(members_)->cancelAll(); }
bool Scope::isEnded() const { return members_->isOver(); }

Handle Scope::adopt(const std::shared_ptr<Activity>& activity) {
    members_->add(activity, false);
    return Handle(activity);
}

Handle Scope::hold(std::shared_ptr<Activity> activity) {
    members_->add(activity, true);
    return Handle(std::move(activity));
}

Clock& Scope::clockOf(Duration duration) const {
    return duration.unit == Duration::Unit::Ticks ? ticks_ : frames_;
}

Handle Scope::run(Duration duration, const std::shared_ptr<Clock::Timer>& timer) {
    if (isEnded()) return {};
    clockOf(duration).add(timer);
    return adopt(timer);
}

Handle Scope::after(Duration delay, Callback callback) {
    // The extra step lets a delay of 3 ticks fire in step 4, whereas `every` with 3 ticks first
    // fires in step 3.
    const int steps = delay.steps() + (delay.unit == Duration::Unit::Milliseconds ? 0 : 1);
    return run(delay, std::make_shared<OneShot>(steps, std::move(callback)));
}

Handle Scope::every(Duration period, Callback callback) {
    return run(period, std::make_shared<Repeater>(period, std::move(callback)));
}

Handle Scope::eachStep(Duration length, std::function<void(Step)> callback) {
    return run(length, std::make_shared<Stepper>(length.steps(), std::move(callback)));
}

Handle Scope::keep(std::shared_ptr<void> object) {
    return hold(std::make_shared<EndCallback>([object = std::move(object)] {}));
}

void Scope::onEnd(Callback callback) { hold(std::make_shared<EndCallback>(std::move(callback))); }

Handle Scope::life() {
    // After `clear` a new activity replaces the old one; after `end` the new one is cancelled at
    // once, so its handle is inactive.
    if (!life_.isActive()) life_ = hold(std::make_shared<Activity>());
    return life_;
}

void Scope::ownNode(const Ref<Node>& node) {
    // This pointer shares ownership with the node but points at its `presence_`. `adopt` stores it
    // weakly, so the scope doesn't keep the node alive.
    if (!node->isRemoved()) adopt({node, &node->presence_});
}

}  // namespace ravel
