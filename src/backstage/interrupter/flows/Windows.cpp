// One flow for each window in the tour's tables, which presses each of its buttons.
#include "backstage/Sight.h"
#include "backstage/interrupter/Flow.h"
#include "backstage/journey/Player.h"
#include "backstage/tour/WordedWindows.h"
#include "ui/Window.h"

namespace ravel::interrupter {
namespace {

using Over = WordedWindows::Over;

constexpr Duration OPENING_TIME = ms(1500);

/// Taps only what can be seen until the window is closed. Other windows and animations may come in
/// between.
void closeVisibly(Walk& walk, const Window& window) {
    constexpr int MOST_TAPS = 60;
    Random random(1);
    for (int taps = 0; window.stage() && !walk.app().menus.isSwitching(); ++taps) {
        walk.expect(taps < MOST_TAPS, "a way out that can be seen");
        std::vector<Vec2> places = walk.pressableButtons();
        std::ranges::copy(choicesIn(window), std::back_inserter(places));
        places.push_back(SCREEN_CENTRE);
        // Every second tap hits the first button found, which lies on top.
        walk.tap(taps % 2 == 0 ? places.front() : random.pick(places));
        walk.wait(OPENING_TIME);
    }
}

void pressAll(Walk& walk, const WordedWindow& window, Over place) {
    std::vector<std::vector<Vec2>> seenLayouts;
    for (const std::string& caseName : window.cases(walk.game())) {
        for (std::size_t button = 0, count = 1; button < count; ++button) {
            if (place == Over::Battle) walk.enterBattle(walk.planWithoutScript("level4"));
            Showing showing{walk, walk.game(), caseName};
            Ref<Window> shown;
            walk.openWithoutTouch(
                [&] { shown = std::dynamic_pointer_cast<Window>(window.open(showing)); });
            // Banners, pictures and whole screens are in the tables as well; they are skipped.
            if (!shown) return;
            walk.wait(OPENING_TIME);
            const std::vector<Vec2> buttons = walk.pressableButtons();
            count = buttons.size();
            // Buttons at the same places mean that only the texts differ, so the case is skipped.
            const bool isSeenLayout = std::ranges::find(seenLayouts, buttons) != seenLayouts.end();
            if (button == 0 && isSeenLayout) break;
            seenLayouts.push_back(buttons);
            if (button < count) walk.tap(buttons[button]);
            walk.wait(OPENING_TIME);
            if (button + 1 >= count) closeVisibly(walk, *shown);
            goToMap(walk);
        }
    }
}

const Flows WINDOWS([] {
    std::vector<Flow> rows;
    for (const Over place : {Over::Map, Over::Battle}) {
        for (const WordedWindow& window : WordedWindows::all(place)) {
            // These open on the title screen. Here they would load another save while the map is
            // open.
            if (window.name == "slots") continue;
            rows.push_back({.name = "window-" + window.name,
                            .save = "level6",
                            .play = [&window, place](Walk& walk) { pressAll(walk, window, place); },
                            .isStaged = true});
        }
    }
    return rows;
});

}  // namespace
}  // namespace ravel::interrupter
