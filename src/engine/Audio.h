// The mixer as the game sees it. This class itself is the one of a machine without sound: nothing
// ever starts.
#pragma once

#include <string>

#include "engine/Signal.h"

namespace ravel {

class Audio {
public:
    /// One playing of a file; numbers are not used again, and one that has ended is ignored.
    using Channel = int;
    static constexpr Channel NONE = 0;

    virtual ~Audio() = default;

    virtual Channel play(const std::string& /*path*/, float /*volume*/, bool /*isLoop*/) {
        return NONE;
    }
    /// Streams the file round and round, beside whatever else is playing.
    virtual Channel playMusic(const std::string& /*path*/, float /*volume*/) { return NONE; }

    virtual void setVolume(Channel /*channel*/, float /*volume*/) {}
    virtual void setPaused(Channel /*channel*/, bool /*isPaused*/) {}
    virtual void stop(Channel /*channel*/) {}
    /// Playing or paused.
    virtual bool isActive(Channel /*channel*/) const { return false; }

    /// Calls back in the frame after it has ended or was stopped.
    Handle onEnd(Scope& scope, Channel channel, Callback callback) const;

    /// A file is missing or broken; told once for each.
    Signal<const std::string&> unreadable;
};

}  // namespace ravel
