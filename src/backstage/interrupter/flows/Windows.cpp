// Every window of the tour's tables, and each of its buttons.
#include <iostream>

#include "backstage/interrupter/Flow.h"
#include "backstage/journey/Player.h"
#include "backstage/tour/WordedWindows.h"
#include "ui/Window.h"

namespace ravel {
namespace {

constexpr Duration COMING_IN = ms(1500);

void pressAll(Walk& walk, const WordedWindow& window) {
    std::ostream nowhere(nullptr);
    for (const std::string& which : window.cases(walk.game())) {
        for (std::size_t button = 0, count = 1; button < count; ++button) {
            Showing showing{walk, walk.game(), which};
            // Banners, pictures and whole screens are in the tables as well.
            if (!std::dynamic_pointer_cast<Window>(window.open(showing))) return;
            walk.wait(COMING_IN);
            const std::vector<Vec2> places = walk.litButtons();
            count = places.size();
            if (button < count) walk.tap(places[button]);
            walk.wait(COMING_IN);
            Player(walk, Character::find("careless"), 1, Diary(nowhere)).goToMap();
        }
    }
}

const Flows WINDOWS([] {
    std::vector<Flow> rows;
    for (const WordedWindow& window : WordedWindows::all(WordedWindows::Over::Map)) {
        rows.push_back({.name = "window-" + window.name,
                        .save = "level6",
                        .play = [&window](Walk& walk) { pressAll(walk, window); },
                        .isStaged = true});
    }
    return rows;
});

}  // namespace
}  // namespace ravel
