// Sound through SDL2_mixer. Effects are decoded when first played and then kept; music is streamed.
#pragma once

#include <map>
#include <vector>

#include "engine/Audio.h"

struct Mix_Chunk;

namespace ravel {

class Mixer final : public Audio {
public:
    /// Throws a sentence for the player if there is no sound card.
    Mixer();
    ~Mixer() override;

    Channel play(const std::string& path, float volume, bool isLoop) override;
    Channel playMusic(const std::string& path, float volume) override;
    void setVolume(Channel channel, float volume) override;
    void setPaused(Channel channel, bool isPaused) override;
    void stop(Channel channel) override;
    bool isActive(Channel channel) const override;

private:
    bool isMusic(Channel channel) const { return channel != NONE && channel == musicChannel_; }
    /// The mixer's own number for it; -1 once it has ended.
    int slotOf(Channel channel) const;

    std::map<std::string, Mix_Chunk*> chunks_;
    std::vector<Channel> slots_;
    void* music_ = nullptr;
    Channel musicChannel_ = NONE;
    Channel lastChannel_ = NONE;
};

}  // namespace ravel
