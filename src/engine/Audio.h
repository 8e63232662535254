// Interface of the sound mixer. This base class is used on machines without sound: it never plays
// anything.
#pragma once

#include <string>

#include "engine/Signal.h"

namespace ravel {

class Audio {
public:
    /// Identifies one playback of a file. Numbers aren't reused, and calls with the number of a
    /// finished playback are ignored.
    using Channel = int;
    static constexpr Channel NONE = 0;

    virtual ~Audio() = default;

    virtual Channel play(const std::string& /*path*/, float /*volume*/, bool /*isLoop*/) {
        return NONE;
    }
    /// Plays the file in an endless loop, in parallel to all other sounds.
    virtual Channel playMusic(const std::string& /*path*/, float /*volume*/) { return NONE; }

    virtual void setVolume(Channel /*channel*/, float /*volume*/) {}
    virtual void setPaused(Channel /*channel*/, bool /*isPaused*/) {}
    virtual void stop(Channel /*channel*/) {}
    /// True while playing or paused.
    virtual bool isActive(Channel /*channel*/) const { return false; }

    /// Calls back in the frame after the playback has ended or was stopped.
    Handle onEnd(Scope& scope, Channel channel, Callback callback) const;

    /// Sent once for each file that is missing or broken.
    Signal<const std::string&> unreadable;
};

}  // namespace ravel
