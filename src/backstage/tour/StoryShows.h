// The chapter "stories" plays what happens in battles beside the fight, the chapter "bosses" all
// that their bosses can do. Every show makes itself known from the file of its area in chapters/,
// and is called after its level. STORY=NAME before the program plays only that one.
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

/// Begins that level anew, and waits until its first wave can be called.
void openBattle(Tour& tour, const std::string& level);
/// The same for a level that opens with a scene, before which no wave can be called.
void openScene(Tour& tour, const std::string& level);
/// As if that wave had been called. Nobody comes.
void announceWave(GameEngine& battle, int wave);
/// Takes a picture of every line of the scene, and taps on. Waits for the scene, if need be.
void readStory(Tour& tour, const std::string& picture);
/// The whole screen, for that many seconds.
void filmField(Tour& tour, const std::string& name, int seconds);
/// The same of what happens around a place of the field.
void filmPlace(Tour& tour, const std::string& name, Vec2 place, int seconds);

}  // namespace ravel
