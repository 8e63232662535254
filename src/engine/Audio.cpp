#include "engine/Audio.h"

namespace ravel {

Handle Audio::onEnd(Scope& scope, Channel channel, Callback callback) const {
    // Polled once a frame, so that the mixer's thread never calls into the game.
    const auto watch = std::make_shared<Handle>();
    return *watch = scope.every(frames(1), [=, this] {
        if (isActive(channel)) return;
        watch->cancel();
        callback();
    });
}

}  // namespace ravel
