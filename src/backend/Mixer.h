// Sound through SDL2_mixer. Effects are decoded when first played and kept while there is room;
// music is streamed. All is mixed in floats, so that nothing clips before the limiter has seen it.
#pragma once

#include <map>
#include <mutex>
#include <set>
#include <vector>

#include "backend/Limiter.h"
#include "backend/MusicStream.h"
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
    Mix_Chunk* load(const std::string& path);
    void freeSilentChunks();
    void reportUnreadable(const std::string& path);
    /// The mixer's own number for it; -1 once it has ended.
    int slotOf(Channel channel) const;
    void mixMusic(std::span<float> samples);

    std::map<std::string, Mix_Chunk*> chunks_;
    std::size_t chunkBytes_ = 0;
    std::set<std::string> unreadable_;
    std::vector<Channel> slots_;
    Channel lastChannel_ = NONE;

    // Never held while SDL2_mixer is called, whose thread takes the two locks the other way round.
    std::mutex streamsLock_;
    std::map<Channel, std::unique_ptr<MusicStream>> streams_;
    Limiter limiter_;
};

}  // namespace ravel
