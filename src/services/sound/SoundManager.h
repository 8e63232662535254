// Plays sounds and music by the ids in sounds.json, if the player has switched them on. The game
// owns this object, so they continue when the screen changes. It has a random generator of its own,
// so that a battle runs the same with and without sound.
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

    /// Plays nothing if any of the id's files has started within the last three frames.
    Audio::Channel playSound(std::string_view id);
    /// Plays one of the numbered sounds of this name: "death" means any of "death1" to "death5".
    /// Different ones may start together.
    Audio::Channel playOneOf(std::string_view family);
    /// Both functions play a sound later, unless the scope ends first. The first one counts ticks,
    /// and so waits during a battle's pause; the second one counts milliseconds.
    Handle tPlaySound(Scope& scope, std::string id, int tickCount);
    Handle tSound(Scope& scope, std::string id, int milliseconds);
    /// Plays the next line of a unit of this type, unless another unit is speaking.
    void playVoice(int unitType);

    /// Fades the channel out. Does nothing if it has ended, or if it is NONE.
    void stopSound(Audio::Channel channel) { fadeIt(channel, 500); }
    void fadeIt(Audio::Channel channel, int milliseconds);
    /// Stops all effects and voices at once.
    void stopSoundChanels();

    // ---- loops

    /// Starts a loop, unless it is playing already.
    void playLoopSound(std::string_view id);
    void stopLoopSound(std::string_view id);
    void stopLoopSounds();
    /// Pauses the loops that are playing now.
    void pauseLoopSounds();
    void resumeLoopSounds();

    // ---- music

    /// Fades to this music, unless it is the current one already.
    void playMusic(std::string_view id, std::optional<float> volume = std::nullopt);
    void stopMusic();
    void pauseMusic();
    /// Continues the current music, or starts the music that was last asked for.
    void resumeMusic();
    /// The id of the music that was last asked for, even while music is switched off.
    const std::string& musicName() const { return musicName_; }

    // ---- the switches, which are stored with the next save

    void soundOn();
    void soundOff();
    void musicOn();
    void musicOff();

    // ---- temporary silence; afterwards all sounds go on that aren't switched off or paused

    /// For an ad: stops effects and voices, and pauses music and loops.
    void stopSounds();
    void resumeSounds();
    /// While the player uses another program, everything is paused and no effect starts.
    void setSuspended(bool isSuspended);

private:
    enum class Kind { Effect, Loop, Music };

    struct Sound {
        std::vector<std::string> files;
        float volume = 0;
        std::size_t afterLast = 0;  ///< the index after that of the file that was played last
    };

    struct Playing {
        const Sound* sound;
        Kind kind;
        float volume;
        bool isPaused = false;  ///< by `setPaused`; ads and other programs may silence it, too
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
    std::map<std::string, int> lastStarts_;      // the frame of a file's last start
    std::map<Audio::Channel, Playing> playing_;  // oldest first
    std::map<std::string, Audio::Channel, std::less<>> loops_;
    Audio::Channel voice_ = Audio::NONE;
    Audio::Channel music_ = Audio::NONE;
    std::string musicName_;
    bool isInAd_ = false;
    bool isSuspended_ = false;
};

}  // namespace ravel
