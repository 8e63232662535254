/*
 * Ends activities at most once and passes calls from handles on to activities that still exist.
 */
#include "engine/Handle.h"

#include <utility>

namespace ravel {

void Activity::cancel() { end(true); }
void Activity::finish() { end(false); }

void Activity::end(bool isCancelled) {
    if (isOver_) return;
    isOver_ = true;
    // The flag is already set, so a callback that cancels again changes nothing. The loop uses
    // only this local list, so a callback may even destroy the activity.
    const std::vector<Follower> followers = std::move(followers_);
    onOver();
    for (const Follower& follower : followers) {
        if (follower.isForCancel == isCancelled) follower.callback();
    }
}

bool Handle::isActive() const {
    const auto activity = activity_.lock();
    return activity && !activity->isOver();
}

void Handle::cancel() const {
    if (const auto activity = activity_.lock()) activity->cancel();
}

Handle Handle::then(Callback callback) const {
    if (isActive()) activity_.lock()->then(std::move(callback));
    return *this;
}

Handle Handle::ifCancelled(Callback callback) const {
    if (isActive()) activity_.lock()->ifCancelled(std::move(callback));
    return *this;
}

}  // namespace ravel
