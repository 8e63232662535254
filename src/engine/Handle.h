// An Activity is anything that runs for a while: a timer, tween, listener or task. The code that
// starts an activity gets a Handle to stop it. A Handle doesn't keep its activity alive, and does
// nothing after the activity has ended.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ravel {

using Callback = std::function<void()>;

/// Only the engine uses activities directly. Game code uses handles.
class Activity {
public:
    virtual ~Activity() = default;

    bool isOver() const { return isOver_; }
    void cancel();
    /// Ends the activity normally and calls the callbacks given to `then`.
    void finish();
    void then(Callback callback) { followers_.push_back({std::move(callback), false}); }
    void ifCancelled(Callback callback) { followers_.push_back({std::move(callback), true}); }

protected:
    virtual void onOver() {}

private:
    struct Follower {
        Callback callback;
        bool isForCancel;
    };

    void end(bool isCancelled);

    std::vector<Follower> followers_;
    bool isOver_ = false;
};

class Handle {
public:
    Handle() = default;
    explicit Handle(std::weak_ptr<Activity> activity) : activity_(std::move(activity)) {}

    bool isActive() const;
    void cancel() const;
    /// Calls `callback` when the activity ends normally. Does nothing if it is cancelled or has
    /// already ended.
    Handle then(Callback callback) const;
    /// Calls `callback` when the activity is cancelled. Does nothing if it ends normally or has
    /// already ended. If a scope is being ended, its other activities may be cancelled right after
    /// the callback, so start any follow-up action a tick later.
    Handle ifCancelled(Callback callback) const;

    /// True if both handles refer to the same activity, even after its end.
    friend bool operator==(const Handle& one, const Handle& other) {
        return !one.activity_.owner_before(other.activity_) &&
               !other.activity_.owner_before(one.activity_);
    }

private:
    std::weak_ptr<Activity> activity_;
};

}  // namespace ravel
