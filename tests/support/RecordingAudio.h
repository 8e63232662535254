// An audio device that only records what it is asked to do. A sound ends only if somebody stops it.
#pragma once

#include <filesystem>
#include <set>
#include <vector>

#include "engine/Audio.h"

namespace ravel {

class RecordingAudio final : public Audio {
public:
    struct Play {
        std::string name;  ///< of the file, without folder and extension
        float volume;
        bool isLoop;
        bool isPaused = false;
        bool isStopped = false;
    };

    /// All sounds that were ever started, in order.
    std::vector<Play> plays;
    /// The names of files that can't be read.
    std::set<std::string> broken;

    std::vector<std::string> started() const {
        return namesOf([](const Play&) { return true; });
    }
    /// The names of all sounds that are neither paused nor stopped.
    std::vector<std::string> heard() const {
        return namesOf([](const Play& play) { return !play.isPaused && !play.isStopped; });
    }
    void finishAll() {
        for (Play& play : plays) play.isStopped |= !play.isLoop;
    }

    Channel play(const std::string& path, float volume, bool isLoop) override {
        const std::string name = std::filesystem::path(path).stem();
        if (broken.contains(name)) return NONE;
        plays.push_back({name, volume, isLoop});
        return static_cast<Channel>(plays.size());
    }
    Channel playMusic(const std::string& path, float volume) override {
        return play(path, volume, true);
    }
    void setVolume(Channel channel, float volume) override {
        if (isActive(channel)) plays[channel - 1].volume = volume;
    }
    void setPaused(Channel channel, bool isPaused) override {
        if (isActive(channel)) plays[channel - 1].isPaused = isPaused;
    }
    void stop(Channel channel) override {
        if (isActive(channel)) plays[channel - 1].isStopped = true;
    }
    bool isActive(Channel channel) const override {
        return channel != NONE && !plays.at(channel - 1).isStopped;
    }

private:
    std::vector<std::string> namesOf(bool (*isWanted)(const Play&)) const {
        std::vector<std::string> names;
        for (const Play& play : plays) {
            if (isWanted(play)) names.push_back(play.name);
        }
        return names;
    }
};

}  // namespace ravel
