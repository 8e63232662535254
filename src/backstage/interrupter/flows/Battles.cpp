// The way into battles, through them and back to the map.
#include <iostream>

#include "backstage/interrupter/Flow.h"
#include "backstage/journey/Player.h"
#include "model/map/LevelsManager.h"

namespace ravel {
namespace {

/// Seconds in which the map tells what has come with a win.
constexpr int LESSONS = 30;

Player playerOf(Walk& walk) {
    static std::ostream nowhere(nullptr);
    return {walk, Character::find("fair"), 1, Diary(nowhere)};
}

/// Fought as a player does.
Flow fought(const std::string& place, const std::string& before) {
    return {.name = "fight-" + place,
            .given = before.empty() ? std::function<void(Walk&)>()
                                    : [before](Walk& walk) { playerOf(walk).travel(before); },
            .play =
                [place](Walk& walk) {
                    Player player = playerOf(walk);
                    player.win(place);
                    player.stay(LESSONS);
                },
            .isJourney = true,
            .remarks = {"level2KnightTalk"}};
}

const Flows BATTLES([] {
    return std::vector<Flow>{
        fought("level1", ""),        fought("level2", "level1"), fought("level3", "level2"),
        fought("level4", "level3"),  fought("level5", "level4"), fought("level6", "level5"),
        fought("level7", "level6"),  fought("level8", "level7"), fought("level9", "level8"),
        fought("level10", "level9"),
    };
});

}  // namespace
}  // namespace ravel
