#include "engine/Handle.h"

#include <utility>

namespace ravel {

void Activity::cancel() {
    if (std::exchange(isOver_, true)) return;
    followers_.clear();
    onOver();
}

void Activity::finish() {
    if (std::exchange(isOver_, true)) return;
    const std::vector<Callback> followers = std::move(followers_);
    onOver();
    for (const Callback& follower : followers) follower();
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

}  // namespace ravel
