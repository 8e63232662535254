// Two chapters of the tour, "stories" and "bosses", consist of parts called shows. A story show
// plays the scenes and events of a battle; a boss show plays everything that a boss can do. With
// the environment variable STORY=NAME, only the show of that name is played.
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

/// Starts the game with this level's battle, and waits until the first wave can be called.
void openBattle(Tour& tour, const std::string& level);
/// Starts the game with the battle of a level that begins with a scene. Doesn't wait for the first
/// wave.
void openScene(Tour& tour, const std::string& level);
/// Tells the game that a new wave has begun, but adds no enemies.
void announceWave(GameEngine& battle, int wave);
/// Waits for a scene. Then takes a picture of each of its texts, and taps until the scene ends.
void readStory(Tour& tour, const std::string& picture);
/// Films the whole screen.
void filmField(Tour& tour, const std::string& name, Duration length);
/// Films the surroundings of `place`, a point on the battlefield.
void filmPlace(Tour& tour, const std::string& name, Vec2 place, Duration length);

}  // namespace ravel
