// The mixer as the game sees it. This class itself is the one of a machine without sound: nothing
// ever starts.
#pragma once

#include <string>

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
    /// Streams the file round and round, in place of the music before it.
    virtual Channel playMusic(const std::string& /*path*/, float /*volume*/) { return NONE; }

    virtual void setVolume(Channel /*channel*/, float /*volume*/) {}
    virtual void setPaused(Channel /*channel*/, bool /*isPaused*/) {}
    virtual void stop(Channel /*channel*/) {}
    /// Playing or paused.
    virtual bool isActive(Channel /*channel*/) const { return false; }
};

}  // namespace ravel
