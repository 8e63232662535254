/*
 * Loads a table of sounds and starts, fades and pauses them through Audio. A request looks up its
 * id with find; effects and voices then pass through start, which picks one of the sound's files
 * and limits repeats, while music and loops use the first file directly. The channels kept for
 * voice, music and loops decide whether a new request starts anything.
 */
#include "services/SoundManager.h"

#include <utility>

#include "engine/Log.h"
#include "engine/Record.h"
#include "services/GameData.h"

namespace ravel {
namespace {

/// A file that starts more often than every so many frames only gets louder.
constexpr int LIFE_TIME = 3;
constexpr float EFFECT_VOLUME = 0.5F;
constexpr float MUSIC_VOLUME = 0.25F;

}  // namespace

SoundManager::SoundManager(Scope& scope, Audio& audio, const GameData& settings,
                           std::string assetsFolder)
    : scope_(scope), frames_(scope.clockOf(frames(0))), audio_(audio), settings_(settings) {
    assetsFolder += '/';
    try {
        const Record file = Record::load(assetsFolder + "sounds.json");
        for (const auto& [id, entry] : file["sounds"].members()) {
            // The entry exists before its files are read, so a DataError can leave it without
            // files; find then treats it as missing.
            Sound& sound = sounds_[id];
            sound.volume = entry.get<float>("volume");
            for (const auto& name : entry.get<std::vector<std::string>>("files")) {
                sound.files.push_back(assetsFolder + name);
            }
        }
        for (const auto& [type, id] : file["voices"].members()) {
            voices_[std::atoi(type.c_str())] = id.as<std::string>();
        }
    } catch (const DataError& problem) {
        frames_.log().error(problem.what());
    }
}

// A sound without files counts as missing, so callers may use files[0] and divide by the number of
// files.
SoundManager::Sound* SoundManager::find(std::string_view id) {
    const auto found = sounds_.find(id);
    if (found != sounds_.end() && !found->second.files.empty()) return &found->second;
    frames_.log().error("No SOUND " + std::string(id));
    return nullptr;
}

Audio::Channel SoundManager::start(Sound& sound, std::size_t file) {
    sound.last = file % sound.files.size();
    if (!settings_.isSoundOn) return Audio::NONE;
    const std::string& path = sound.files[sound.last];
    // A new path is stamped with the current frame, and isFirst keeps that stamp from blocking its
    // own start. After a start at frame 10, requests at 11 and 12 are dropped without renewing the
    // stamp, and 13 plays again.
    const auto [started, isFirst] = lastStarts_.try_emplace(path, frames_.now());
    if (!isFirst && frames_.now() - started->second < LIFE_TIME) return Audio::NONE;
    started->second = frames_.now();
    return audio_.play(path, sound.volume, false);
}

Audio::Channel SoundManager::playSound(std::string_view id) {
    Sound* sound = find(id);
    if (!sound) return Audio::NONE;
    const int others = static_cast<int>(sound->files.size()) - 1;
    // With three files and last = 1, the sum is 2 or 3, which start wraps to file 2 or 0, so the
    // same file isn't chosen twice in a row.
    return start(*sound, sound->last + random_.integer(1, others));
}

void SoundManager::playVoice(int unitType) {
    const auto id = voices_.find(unitType);
    if (id == voices_.end() || audio_.isActive(voice_)) return;
    if (Sound* sound = find(id->second)) voice_ = start(*sound, sound->last + 1);
}

void SoundManager::fadeOut(Audio::Channel channel, float volume, Duration length) {
    if (!audio_.isActive(channel)) return;
    scope_
        .animate(length,
                 [=, this](float share) { audio_.setVolume(channel, volume * (1 - share)); })
        .then([=, this] { audio_.stop(channel); });
}

void SoundManager::stopSound(Audio::Channel channel) { fadeOut(channel, EFFECT_VOLUME, ms(500)); }

void SoundManager::playMusic(std::string_view id) {
    if (id == musicName_ && audio_.isActive(music_)) return;
    musicName_ = id;
    const Sound* track = find(id);
    if (track && settings_.isMusicOn) music_ = audio_.playMusic(track->files[0], track->volume);
}

void SoundManager::stopMusic() {
    // music_ is cleared at once, so that playMusic with the same id during the fade doesn't take
    // the fading channel for the running track.
    fadeOut(std::exchange(music_, Audio::NONE), MUSIC_VOLUME, ms(900));
}

void SoundManager::playLoopSound(std::string_view id) {
    if (!settings_.isSoundOn || loops_.contains(id)) return;
    if (const Sound* loop = find(id))
        loops_.emplace(id, audio_.play(loop->files[0], loop->volume, true));
}

void SoundManager::stopLoopSound(std::string_view id) {
    const auto loop = loops_.find(id);
    if (loop == loops_.end()) return;
    stopSound(loop->second);
    loops_.erase(loop);
}

void SoundManager::stopLoopSounds() {
    for (const auto& [id, channel] : std::exchange(loops_, {})) stopSound(channel);
}

void SoundManager::pauseLoopSounds() {
    // The loops stay in the map, so asking for a paused one again starts nothing.
    for (const auto& [id, channel] : loops_) audio_.setPaused(channel, true);
}

void SoundManager::resumeLoopSounds() {
    for (const auto& [id, channel] : loops_) audio_.setPaused(channel, false);
}

}  // namespace ravel
