// Plays sound with SDL2_mixer. Effects are decoded when they are first played, and kept while there
// is room; music is streamed. Everything is mixed as floats, so that nothing clips before the
// limiter.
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
    /// Throws an error with a text for the player if there is no sound card.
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
    /// Returns SDL2_mixer's number for the channel; -1 if the channel has ended.
    int slotOf(Channel channel) const;
    void mixMusic(std::span<float> samples);

    std::map<std::string, Mix_Chunk*> chunks_;
    std::size_t chunkBytes_ = 0;
    std::set<std::string> unreadable_;
    std::vector<Channel> slots_;
    Channel lastChannel_ = NONE;

    // Must not be locked while SDL2_mixer is called: its thread takes its own lock first and then
    // this one, so both threads could wait for each other.
    std::mutex streamsLock_;
    std::map<Channel, std::unique_ptr<MusicStream>> streams_;
    Limiter limiter_;
};

}  // namespace ravel
