// Shows are the parts of two chapters: "stories" plays the scenes and events of battles, "bosses"
// all that their bosses can do. Each show registers itself and has the name of its level. With the
// environment variable STORY=NAME, only that one is played.
#pragma once

#include "backstage/tour/Tour.h"

namespace ravel {

class StoryShow {
public:
    StoryShow(std::string name, std::function<void(Tour&)> play, bool isBoss = false);
    StoryShow(const StoryShow&) = delete;
    StoryShow& operator=(const StoryShow&) = delete;

    const std::string name;
    const std::function<void(Tour&)> play;
    const bool isBoss;
};

// ---- for the shows

/// Starts the program with that level's battle, and waits until the first wave can be called.
void openBattle(Tour& tour, const std::string& level);
/// The same for a level that begins with a scene; doesn't wait for the first wave.
void openScene(Tour& tour, const std::string& level);
/// Sends the event of a new wave, without any enemies.
void announceWave(GameEngine& battle, int wave);
/// Waits for a scene, takes a picture of each line, and taps until the scene ends.
void readStory(Tour& tour, const std::string& picture);
/// Films the whole screen for so many seconds.
void filmField(Tour& tour, const std::string& name, int seconds);
/// Films the surroundings of a place on the field for so many seconds.
void filmPlace(Tour& tour, const std::string& name, Vec2 place, int seconds);

}  // namespace ravel
