#include "backend/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <stdexcept>

namespace ravel {
namespace {

constexpr int SLOTS = 32;

int levelOf(float volume) {
    return static_cast<int>(std::clamp(volume, 0.F, 1.F) * MIX_MAX_VOLUME);
}

}  // namespace

Mixer::Mixer() : slots_(SLOTS, NONE) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) != 0) {
        throw std::runtime_error(std::string("The game has no sound: ") + SDL_GetError());
    }
    Mix_AllocateChannels(SLOTS);
}

Mixer::~Mixer() {
    stop(musicChannel_);
    for (const auto& [path, chunk] : chunks_) Mix_FreeChunk(chunk);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Audio::Channel Mixer::play(const std::string& path, float volume, bool isLoop) {
    const auto [chunk, isNew] = chunks_.try_emplace(path);
    if (isNew) chunk->second = Mix_LoadWAV(path.c_str());
    const int slot = Mix_GroupAvailable(-1);
    if (!chunk->second || slot < 0) return NONE;
    Mix_Volume(slot, levelOf(volume));
    Mix_PlayChannel(slot, chunk->second, isLoop ? -1 : 0);
    return slots_[slot] = ++lastChannel_;
}

Audio::Channel Mixer::playMusic(const std::string& path, float volume) {
    stop(musicChannel_);
    Mix_Music* music = Mix_LoadMUS(path.c_str());
    if (!music) return NONE;
    music_ = music;
    Mix_VolumeMusic(levelOf(volume));
    Mix_PlayMusic(music, -1);
    return musicChannel_ = ++lastChannel_;
}

int Mixer::slotOf(Channel channel) const {
    const auto slot = static_cast<int>(std::ranges::find(slots_, channel) - slots_.begin());
    return channel != NONE && slot < SLOTS && Mix_Playing(slot) != 0 ? slot : -1;
}

void Mixer::setVolume(Channel channel, float volume) {
    if (isMusic(channel)) Mix_VolumeMusic(levelOf(volume));
    if (const int slot = slotOf(channel); slot >= 0) Mix_Volume(slot, levelOf(volume));
}

void Mixer::setPaused(Channel channel, bool isPaused) {
    if (isMusic(channel)) isPaused ? Mix_PauseMusic() : Mix_ResumeMusic();
    if (const int slot = slotOf(channel); slot >= 0) isPaused ? Mix_Pause(slot) : Mix_Resume(slot);
}

void Mixer::stop(Channel channel) {
    if (const int slot = slotOf(channel); slot >= 0) Mix_HaltChannel(slot);
    if (!isMusic(channel)) return;
    Mix_HaltMusic();
    Mix_FreeMusic(static_cast<Mix_Music*>(music_));
    music_ = nullptr;
    musicChannel_ = NONE;
}

bool Mixer::isActive(Channel channel) const { return isMusic(channel) || slotOf(channel) >= 0; }

}  // namespace ravel
