// An Activity is anything that runs for a while: a timer, tween, listener or task. Whoever starts
// one gets a Handle to stop it. Handles don't keep the activity alive; after its end they do
// nothing.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ravel {

using Callback = std::function<void()>;

/// For the engine itself. Game code uses handles.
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
    /// already ended. Other members of the same scope may be cancelled right afterwards, so start
    /// follow-up actions a tick later.
    Handle ifCancelled(Callback callback) const;

    /// True if both refer to the same activity, even after its end.
    friend bool operator==(const Handle& one, const Handle& other) {
        return !one.activity_.owner_before(other.activity_) &&
               !other.activity_.owner_before(one.activity_);
    }

private:
    std::weak_ptr<Activity> activity_;
};

}  // namespace ravel
