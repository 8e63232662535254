/*
 * Effects play in SDL2_mixer's slots, music comes from a hook that adds up the open streams, and
 * the limiter then works on the sum of both. `play` and `playMusic` take their channel numbers
 * from one counter, so a number belongs to either a slot or a stream, and the control methods look
 * in both places. The audio thread reads the streams while the game changes them, so both take
 * streamsLock_.
 */
#include "backend/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <stdexcept>

namespace ravel {
namespace {

constexpr int SLOTS = 72;
constexpr int BUFFER_FRAMES = 1024;
/// Enough for more than two minutes of sound, which is more than a battle uses.
constexpr std::size_t MAX_CHUNK_BYTES = 48 << 20;

// 0.5 gives 64 of 128. Without the clamp, a negative volume would make Mix_Volume only report the
// level and not set it.
int levelOf(float volume) {
    return static_cast<int>(std::clamp(volume, 0.F, 1.F) * MIX_MAX_VOLUME);
}

// `count` is in bytes: 1024 frames of two floats are 8192 bytes, so 2048 samples.
std::span<float> samplesIn(Uint8* bytes, int count) {
    return {reinterpret_cast<float*>(bytes), count / sizeof(float)};
}

}  // namespace

Mixer::Mixer() : slots_(SLOTS, NONE) {
    // The last argument 0 allows no other format: SDL converts the sound if the sound card needs
    // one.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudioDevice(MusicStream::RATE, AUDIO_F32SYS, 2, BUFFER_FRAMES, nullptr, 0) != 0) {
        throw std::runtime_error(std::string("The game has no sound: ") + SDL_GetError());
    }
    Mix_AllocateChannels(SLOTS);
    Mix_HookMusic([](void* self, Uint8* bytes,
                     int count) { static_cast<Mixer*>(self)->mixMusic(samplesIn(bytes, count)); },
                  this);
    Mix_SetPostMix(
        [](void* limiter, Uint8* bytes, int count) {
            static_cast<Limiter*>(limiter)->process(samplesIn(bytes, count));
        },
        &limiter_);
}

Mixer::~Mixer() {
    Mix_HookMusic(nullptr, nullptr);
    // With every slot halted, no chunk counts as sounding, so freeSilentChunks empties the whole
    // cache.
    Mix_HaltChannel(-1);
    Mix_SetPostMix(nullptr, nullptr);
    freeSilentChunks();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Mixer::reportUnreadable(const std::string& path) {
    if (unreadable_.insert(path).second) unreadable.emit(path);
}

Mix_Chunk* Mixer::load(const std::string& path) {
    if (const auto cached = chunks_.find(path); cached != chunks_.end()) return cached->second;
    Mix_Chunk* chunk = unreadable_.contains(path) ? nullptr : Mix_LoadWAV(path.c_str());
    if (!chunk) {
        reportUnreadable(path);
        return nullptr;
    }
    // Runs before the new chunk is in the map; otherwise that chunk would count as silent and be
    // freed before it is played.
    if (chunkBytes_ > MAX_CHUNK_BYTES) freeSilentChunks();
    chunkBytes_ += chunk->alen;
    chunks_[path] = chunk;
    return chunk;
}

void Mixer::freeSilentChunks() {
    std::set<const Mix_Chunk*> sounding;
    for (int slot = 0; slot < SLOTS; ++slot) {
        // A paused slot counts as playing too, so its chunk is kept until it resumes.
        if (Mix_Playing(slot) != 0) sounding.insert(Mix_GetChunk(slot));
    }
    std::erase_if(chunks_, [&](const auto& entry) {
        if (sounding.contains(entry.second)) return false;
        chunkBytes_ -= entry.second->alen;
        Mix_FreeChunk(entry.second);
        return true;
    });
}

Audio::Channel Mixer::play(const std::string& path, float volume, bool isLoop) {
    Mix_Chunk* chunk = load(path);
    constexpr int ANY_GROUP = -1;
    // This is -1 if all slots are busy; the new effect is then dropped, and no other is cut off.
    const int slot = Mix_GroupAvailable(ANY_GROUP);
    if (!chunk || slot < 0) return NONE;
    // A slot keeps the volume of its last sound, so the new volume is set before playing starts.
    Mix_Volume(slot, levelOf(volume));
    constexpr int FOR_EVER = -1;
    const int repetitions = isLoop ? FOR_EVER : 0;
    if (Mix_PlayChannel(slot, chunk, repetitions) < 0) return NONE;
    ++lastChannel_;
    slots_[slot] = lastChannel_;
    return lastChannel_;
}

Audio::Channel Mixer::playMusic(const std::string& path, float volume) {
    std::unique_ptr<MusicStream> stream = MusicStream::open(path, volume);
    if (!stream) {
        reportUnreadable(path);
        return NONE;
    }
    // The file is opened before the lock is taken, so that reading it doesn't hold up the audio
    // thread.
    const std::scoped_lock lock(streamsLock_);
    ++lastChannel_;
    streams_[lastChannel_] = std::move(stream);
    return lastChannel_;
}

void Mixer::mixMusic(std::span<float> samples) {
    const std::scoped_lock lock(streamsLock_);
    for (const auto& [channel, stream] : streams_) stream->mixInto(samples);
}

// A slot keeps its number after the sound has ended, hence the question to Mix_Playing. NONE is
// ruled out because unused slots hold it.
int Mixer::slotOf(Channel channel) const {
    const auto slot = static_cast<int>(std::ranges::find(slots_, channel) - slots_.begin());
    const bool isPlaying = channel != NONE && slot < SLOTS && Mix_Playing(slot) != 0;
    return isPlaying ? slot : -1;
}

void Mixer::setVolume(Channel channel, float volume) {
    if (const int slot = slotOf(channel); slot >= 0) Mix_Volume(slot, levelOf(volume));
    const std::scoped_lock lock(streamsLock_);
    // Without this test, [] would add a null stream, which mixMusic would then use.
    if (streams_.contains(channel)) streams_[channel]->volume = volume;
}

void Mixer::setPaused(Channel channel, bool isPaused) {
    const int slot = slotOf(channel);
    if (slot >= 0 && isPaused) Mix_Pause(slot);
    if (slot >= 0 && !isPaused) Mix_Resume(slot);
    const std::scoped_lock lock(streamsLock_);
    if (streams_.contains(channel)) streams_[channel]->isPaused = isPaused;
}

void Mixer::stop(Channel channel) {
    if (const int slot = slotOf(channel); slot >= 0) Mix_HaltChannel(slot);
    const std::scoped_lock lock(streamsLock_);
    streams_.erase(channel);
}

// Only this thread adds or removes streams, so it can look for one without the lock.
bool Mixer::isActive(Channel channel) const {
    return streams_.contains(channel) || slotOf(channel) >= 0;
}

}  // namespace ravel
