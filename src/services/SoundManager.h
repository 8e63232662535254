// Sounds and music by the ids of sounds.json, under the player's two switches. Its choices draw on
// chance of its own, so a battle runs the same with and without sound.
#pragma once

#include <map>

#include "engine/Audio.h"
#include "engine/Random.h"
#include "engine/Scope.h"

namespace ravel {

class GameData;

class SoundManager {
public:
    SoundManager(Scope& scope, Audio& audio, const GameData& settings, std::string assetsFolder);

    Audio::Channel playSound(std::string_view id);
    /// Fades it out.
    void stopSound(Audio::Channel channel);
    /// What a unit of that type says, unless somebody is speaking.
    void playVoice(int unitType);

    void playMusic(std::string_view id);
    void stopMusic();

    /// A loop plays once, however often it is asked for.
    void playLoopSound(std::string_view id);
    void stopLoopSound(std::string_view id);
    void stopLoopSounds();
    void pauseLoopSounds();
    void resumeLoopSounds();

private:
    struct Sound {
        std::vector<std::string> files;
        float volume = 0;
        std::size_t last = 0;
    };

    Sound* find(std::string_view id);
    Audio::Channel start(Sound& sound, std::size_t file);
    void fadeOut(Audio::Channel channel, float volume, Duration length);

    Scope scope_;
    Clock& frames_;
    Audio& audio_;
    const GameData& settings_;
    Random random_{0};
    std::map<std::string, Sound, std::less<>> sounds_;
    std::map<int, std::string> voices_;
    std::map<std::string, int> lastStarts_;  // file, frame
    std::map<std::string, Audio::Channel, std::less<>> loops_;
    Audio::Channel voice_ = Audio::NONE;
    Audio::Channel music_ = Audio::NONE;
    std::string musicName_;
};

}  // namespace ravel
