#include "engine/Audio.h"

namespace ravel {

Handle Audio::onEnd(Scope& scope, Channel channel, Callback callback) const {
    // Asked once a frame rather than told, so that nothing crosses over from the mixer's thread.
    const auto watch = std::make_shared<Handle>();
    return *watch = scope.every(frames(1), [=, this] {
        if (isActive(channel)) return;
        watch->cancel();
        callback();
    });
}

}  // namespace ravel
