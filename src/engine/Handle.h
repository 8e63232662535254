// Something that goes on for a while (a timer, tween, listener or task), and the handle by which
// the code that started it can stop it. Handles own nothing, and one whose activity is over does
// nothing.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ravel {

using Callback = std::function<void()>;

/// For the engine's own use; game code sees handles.
class Activity {
public:
    virtual ~Activity() = default;

    bool isOver() const { return isOver_; }
    void cancel();
    /// Ends it as it was meant to end, and calls the callbacks of `then`.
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
    /// Calls `callback` when the activity has run to its end; not if it is cancelled or over.
    Handle then(Callback callback) const;
    /// Calls `callback` when the activity is cancelled; not if it has run to its end or is over.
    /// The rest of its scope may be gone a moment later: to go on with something, wait a tick.
    Handle ifCancelled(Callback callback) const;

    /// Of the same activity, be it over or gone.
    friend bool operator==(const Handle& one, const Handle& other) {
        return !one.activity_.owner_before(other.activity_) &&
               !other.activity_.owner_before(one.activity_);
    }

private:
    std::weak_ptr<Activity> activity_;
};

}  // namespace ravel
