/*
 * Turns requests by id into channels of Audio, and keeps a record of each channel until it ends.
 * The table of sounds is filled once from sounds.json; effects, loops and music then all pass
 * through `registerChannel`, which adds the record and arranges its removal. Fades and pauses work
 * on these records, so a request to fade or pause a channel that has ended has no effect. Whether
 * a channel is paused follows from its own pause, an ad and the suspension together, and is
 * applied again whenever one of them changes.
 */
#include "services/sound/SoundManager.h"

#include <utility>

#include "engine/Log.h"
#include "engine/NumberedKeys.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// For this number of frames after a file was started, it isn't started again, since a second copy
/// would only make it louder.
constexpr int LIFE_TIME = 2;
constexpr Duration MUSIC_FADE_IN = ms(1000);
constexpr int MUSIC_FADE_OUT = 900;

}  // namespace

SoundManager::SoundManager(Scope& scope, Audio& audio, GameData& settings,
                           const std::string& assetsFolder)
    : scope_(scope), frames_(scope.clockOf(frames(0))), audio_(audio), settings_(settings) {
    audio.unreadable.connect(
        scope_, [this](const std::string& path) { frames_.log().error("NO SOUND " + path); });
    // Unreadable data doesn't stop the game: the sounds read before the error stay usable, and
    // `find` logs each request for one that is absent.
    try {
        load(assetsFolder + '/');
    } catch (const DataError& problem) {
        frames_.log().error(problem.what());
    }
}

void SoundManager::load(const std::string& assetsFolder) {
    const Record file = Record::load(assetsFolder + "sounds.json");
    for (const auto& [id, entry] : file["sounds"].members()) {
        Sound& sound = sounds_[id];
        sound.volume = entry.get<float>("volume");
        for (const auto& name : entry.get<std::vector<std::string>>("files")) {
            sound.files.push_back(assetsFolder + name);
        }
    }
    for (const auto& [type, id] : numberedMembers(file["voices"]))
        voices_[type] = id.as<std::string>();
}

SoundManager::Sound* SoundManager::find(std::string_view id, std::string_view complaint) {
    const auto found = sounds_.find(id);
    if (found != sounds_.end() && !found->second.files.empty()) return &found->second;
    frames_.log().error(std::string(complaint).append(id));
    return nullptr;
}

// ---- channels

Audio::Channel SoundManager::registerChannel(Audio::Channel channel, const Playing& playing) {
    if (channel == Audio::NONE) return channel;
    playing_.emplace(channel, playing);
    audio_.onEnd(scope_, channel, [=, this] { playing_.erase(channel); });
    // Music or a loop may be started during an ad, and must then be silent until the ad is over.
    if (mustPause(playing)) audio_.setPaused(channel, true);
    return channel;
}

// The channel must still be in `playing_`, since `at` throws otherwise.
Handle SoundManager::fadeTo(Audio::Channel channel, float volume, Duration length) {
    Playing& playing = playing_.at(channel);
    // Two fades at once would set the volume in turn, so the new one replaces the old one and
    // starts from the volume reached so far.
    playing.fade.cancel();
    const float startVolume = playing.volume;
    playing.fade = scope_.animate(length, [=, this](float share) {
        const auto fading = playing_.find(channel);
        if (fading == playing_.end()) return;
        // For example, a fade from 0.8 to 0 has reached 0.6 at a share of 0.25.
        fading->second.volume = startVolume + (volume - startVolume) * share;
        audio_.setVolume(channel, fading->second.volume);
    });
    return playing.fade;
}

void SoundManager::fadeIt(Audio::Channel channel, int milliseconds) {
    const auto playing = playing_.find(channel);
    // A second request is ignored, since it would start a new fade from the present volume and so
    // delay the end.
    if (playing == playing_.end() || playing->second.isFadingOut) return;
    playing->second.isFadingOut = true;
    fadeTo(channel, 0, ms(milliseconds)).then([=, this] { audio_.stop(channel); });
}

bool SoundManager::mustPause(const Playing& playing) const {
    // An ad doesn't pause effects; `stopSounds` ends those that are playing when it begins.
    const bool waitsForAd = isInAd_ && playing.kind != Kind::Effect;
    return playing.isPaused || isSuspended_ || waitsForAd;
}

void SoundManager::setPaused(Audio::Channel channel, bool isPaused) {
    const auto playing = playing_.find(channel);
    if (playing == playing_.end()) return;
    playing->second.isPaused = isPaused;
    // Clearing the channel's own pause isn't enough to make it audible: it stays silent while an
    // ad or the suspension requires it.
    audio_.setPaused(channel, mustPause(playing->second));
}

void SoundManager::applyPauses() {
    for (const auto& [channel, playing] : playing_) audio_.setPaused(channel, mustPause(playing));
}

// ---- effects and voices

bool SoundManager::isRecent(const std::string& file) const {
    const auto start = lastStarts_.find(file);
    // A file started in frame 10 is recent in frames 10, 11 and 12, and can start again in frame
    // 13.
    return start != lastStarts_.end() && frames_.now() - start->second <= LIFE_TIME;
}

Audio::Channel SoundManager::startEffect(const Sound& sound, const std::string& file) {
    if (!settings_.isSoundOn || isSuspended_ || isRecent(file)) return Audio::NONE;
    const Audio::Channel channel = audio_.play(file, sound.volume, false);
    if (channel == Audio::NONE) return channel;
    // Noted only after a successful start, so that a failed one doesn't block the next attempt.
    lastStarts_[file] = frames_.now();
    return registerChannel(channel, {&sound, Kind::Effect, sound.volume});
}

/// Returns a random file of the sound, but not the one that was played last if there are others.
const std::string& SoundManager::nextVariant(Sound& sound) {
    const int count = static_cast<int>(sound.files.size());
    // `skipped` is counted from the file after the one that was played last. With count - 1, it
    // would lead to the same file again.
    const int skipped = random_.integer(0, count - 2);
    // With three files of which number 1 was played last, `afterLast` is 2 and `skipped` is 0 or
    // 1, which leads to file 2 or 0.
    const std::size_t variant = (sound.afterLast + skipped) % count;
    sound.afterLast = variant + 1;
    return sound.files[variant];
}

Audio::Channel SoundManager::playSound(std::string_view id) {
    Sound* sound = find(id);
    if (!sound) return Audio::NONE;
    const bool isAnyRecent =
        std::ranges::any_of(sound->files, [this](const auto& file) { return isRecent(file); });
    // Checks all variants, so that one id doesn't sound twice at once through two different files.
    // `playOneOf` leaves this check to `startEffect`, which looks only at the chosen file.
    return isAnyRecent ? Audio::NONE : startEffect(*sound, nextVariant(*sound));
}

Audio::Channel SoundManager::playOneOf(std::string_view family) {
    Sound* sounds = find(family);
    return sounds ? startEffect(*sounds, nextVariant(*sounds)) : Audio::NONE;
}

Handle SoundManager::tPlaySound(Scope& scope, std::string id, int tickCount) {
    return scope.after(ticks(tickCount), [this, id = std::move(id)] { playSound(id); });
}

Handle SoundManager::tSound(Scope& scope, std::string id, int milliseconds) {
    return scope.after(ms(milliseconds), [this, id = std::move(id)] { playSound(id); });
}

void SoundManager::playVoice(int unitType) {
    const auto id = voices_.find(unitType);
    // All units share `voice_`, so only one of them speaks at a time.
    if (id == voices_.end() || audio_.isActive(voice_)) return;
    const Sound* lines = find(id->second);
    if (!lines) return;
    std::size_t& linesSaid = linesSaid_[unitType];
    const std::string& nextLine = lines->files[linesSaid % lines->files.size()];
    ++linesSaid;
    voice_ = startEffect(*lines, nextLine);
}

void SoundManager::stopSoundChanels() {
    for (const auto& [channel, playing] : playing_) {
        if (playing.kind == Kind::Effect) audio_.stop(channel);
    }
}

// ---- loops

void SoundManager::playLoopSound(std::string_view id) {
    if (!settings_.isSoundOn || loops_.contains(id)) return;
    const Sound* loop = find(id, "NO LOOP SOUND ");
    if (!loop) return;
    const int variant = random_.integer(0, static_cast<int>(loop->files.size()) - 1);
    const Audio::Channel channel = audio_.play(loop->files[variant], loop->volume, true);
    if (channel == Audio::NONE) return;
    loops_.emplace(id, registerChannel(channel, {loop, Kind::Loop, loop->volume}));
}

void SoundManager::stopLoopSound(std::string_view id) {
    const auto loop = loops_.find(id);
    if (loop == loops_.end()) return;
    stopSound(loop->second);
    // Forgets the loop at once, although its channel is still fading, so `playLoopSound` can start
    // it anew in the meantime.
    loops_.erase(loop);
}

void SoundManager::stopLoopSounds() {
    for (const auto& [id, channel] : loops_) stopSound(channel);
    loops_.clear();
}

void SoundManager::pauseLoopSounds() {
    for (const auto& [id, channel] : loops_) setPaused(channel, true);
}

void SoundManager::resumeLoopSounds() {
    for (const auto& [id, channel] : loops_) setPaused(channel, false);
}

// ---- music

bool SoundManager::isCurrentMusic(const Sound& piece) const {
    const auto current = playing_.find(music_);
    // Comparing addresses is enough, since entries of a `std::map` don't move. Music that has
    // ended is no longer in `playing_`, and so doesn't count as current.
    return current != playing_.end() && current->second.sound == &piece;
}

void SoundManager::playMusic(std::string_view id, std::optional<float> volume) {
    const Sound* piece = find(id);
    if (!piece) return;
    // Stored before the switch is checked, so that `resumeMusic` can start this piece once music
    // is switched on.
    musicName_ = std::string(id);
    if (!settings_.isMusicOn || isCurrentMusic(*piece)) return;
    stopMusic();
    // Starts silently, and the fade then raises the volume while the previous piece is still
    // fading out.
    music_ = registerChannel(audio_.playMusic(piece->files[0], 0), {piece, Kind::Music, 0});
    if (music_ != Audio::NONE) fadeTo(music_, volume.value_or(piece->volume), MUSIC_FADE_IN);
}

void SoundManager::stopMusic() {
    fadeIt(music_, MUSIC_FADE_OUT);
    // The old channel ends by itself after its fade. Clearing the field now keeps later calls to
    // pause or resume away from it.
    music_ = Audio::NONE;
}

void SoundManager::pauseMusic() { setPaused(music_, true); }

void SoundManager::resumeMusic() {
    if (!settings_.isMusicOn || musicName_.empty()) return;
    // If the piece is still current, this changes nothing and the next line ends its pause. If
    // another one was asked for while music was off, it replaces the paused one here.
    playMusic(musicName_);
    setPaused(music_, false);
}

// ---- switches and silence

void SoundManager::soundOn() { settings_.isSoundOn = true; }

void SoundManager::soundOff() {
    settings_.isSoundOn = false;
    stopLoopSounds();
    stopSoundChanels();
}

void SoundManager::musicOn() {
    settings_.isMusicOn = true;
    resumeMusic();
}

void SoundManager::musicOff() {
    settings_.isMusicOn = false;
    // Pauses instead of stopping, so that `musicOn` continues at the same place.
    pauseMusic();
}

void SoundManager::stopSounds() {
    isInAd_ = true;
    stopSoundChanels();
    applyPauses();
}

void SoundManager::resumeSounds() {
    // Channels that were paused by `setPaused` stay paused, since only the ad's part of the
    // condition ends.
    isInAd_ = false;
    applyPauses();
}

void SoundManager::setSuspended(bool isSuspended) {
    isSuspended_ = isSuspended;
    applyPauses();
}

}  // namespace ravel
