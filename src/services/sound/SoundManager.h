// Sounds and music by the ids of sounds.json, under the player's two switches. The game owns it,
// and a change of screen does not touch it. Its choices draw on chance of its own, so a battle runs
// the same with and without sound.
#pragma once

#include <map>

#include "engine/Audio.h"
#include "engine/Random.h"
#include "engine/Scope.h"

namespace ravel {

class GameData;

class SoundManager {
public:
    SoundManager(Scope& scope, Audio& audio, GameData& settings, const std::string& assetsFolder);

    // ---- effects and voices

    /// Nothing starts if any of the id's files has started within the last three frames.
    Audio::Channel playSound(std::string_view id);
    /// One of the numbered sounds of that name: any of "death1" to "death5" for "death". Different
    /// ones may start together.
    Audio::Channel playOneOf(std::string_view family);
    /// The first waits for ticks of the caller's scope, so for a battle's pause as well; the second
    /// for milliseconds. Neither plays if the scope ends first.
    Handle tPlaySound(Scope& scope, std::string id, int tickCount);
    Handle tSound(Scope& scope, std::string id, int milliseconds);
    /// The next line of a unit of that type, unless somebody is speaking.
    void playVoice(int unitType);

    /// Fades it out. Harmless for a channel that has ended, and for NONE.
    void stopSound(Audio::Channel channel) { fadeIt(channel, 500); }
    void fadeIt(Audio::Channel channel, int milliseconds);
    /// Cuts off all effects and voices.
    void stopSoundChanels();

    // ---- loops

    /// A loop plays once, however often it is asked for.
    void playLoopSound(std::string_view id);
    void stopLoopSound(std::string_view id);
    void stopLoopSounds();
    /// Holds the loops that are running now.
    void pauseLoopSounds();
    void resumeLoopSounds();

    // ---- music

    /// Fades over to the track, unless it is the one that is held already.
    void playMusic(std::string_view id, std::optional<float> volume = std::nullopt);
    void stopMusic();
    void pauseMusic();
    /// Goes on with the track, or starts the one that was last asked for.
    void resumeMusic();
    /// The track that was last asked for, also while music is off.
    const std::string& musicName() const { return musicName_; }

    // ---- the switches, which are stored with the next save

    void soundOn();
    void soundOff();
    void musicOn();
    void musicOff();

    // ---- silence for a while; afterwards what played goes on, as far as switches and pause allow

    /// Around an ad: effects and voices are cut off, music and loops wait.
    void stopSounds();
    void resumeSounds();
    /// While the player has turned away, everything waits and no effect starts.
    void setSuspended(bool isSuspended);

private:
    enum class Kind { Effect, Loop, Music };

    struct Sound {
        std::vector<std::string> files;
        float volume = 0;
        std::size_t afterLast = 0;  ///< of the files: the one after the last that was played
    };

    struct Playing {
        const Sound* sound;
        Kind kind;
        float volume;
        bool isPaused = false;  ///< by its owner, whatever else may silence it
        bool isFadingOut = false;
        Handle fade{};
    };

    void load(const std::string& assetsFolder);
    Sound* find(std::string_view id, std::string_view complaint = "No SOUND ");
    bool isRecent(const std::string& file) const;
    const std::string& nextVariant(Sound& sound);
    Audio::Channel startEffect(const Sound& sound, const std::string& file);
    bool isCurrentMusic(const Sound& piece) const;
    Audio::Channel registerChannel(Audio::Channel channel, const Playing& playing);
    Handle fadeTo(Audio::Channel channel, float volume, Duration length);
    void setPaused(Audio::Channel channel, bool isPaused);
    bool mustPause(const Playing& playing) const;
    void applyPauses();

    Scope scope_;
    Clock& frames_;
    Audio& audio_;
    GameData& settings_;
    Random random_{0};
    std::map<std::string, Sound, std::less<>> sounds_;
    std::map<int, std::string> voices_;
    std::map<int, std::size_t> linesSaid_;       // by unit type
    std::map<std::string, int> lastStarts_;      // file, frame
    std::map<Audio::Channel, Playing> playing_;  // oldest first
    std::map<std::string, Audio::Channel, std::less<>> loops_;
    Audio::Channel voice_ = Audio::NONE;
    Audio::Channel music_ = Audio::NONE;
    std::string musicName_;
    bool isInAd_ = false;
    bool isSuspended_ = false;
};

}  // namespace ravel
