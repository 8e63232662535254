// A player some way into the first chapter looks round the list and the map, and leaves the game.
#include "app/tour/Chapters.h"
#include "engine/Device.h"
#include "model/map/LevelBattle.h"
#include "screens/settings/RateMenu.h"
#include "services/events/ScreenEvents.h"

namespace ravel::chapters {
namespace {

void winSome(Tour& tour) {
    Game& game = tour.game();
    // The last argument runs through 3, 2, 1 and again 3 for the battles 1 to 4, so the list shows
    // different results.
    for (int number = 1; number <= 4; ++number)
        winLevel(game, startLevel(game, "level" + std::to_string(number)), 3 - (number - 1) % 3);
    tour.tap("buttons/settings");
    tour.picture("settings");
    tour.tap("language");
    tour.picture("languages");
    tour.tap("language de");  // which makes the list anew
    // The new list has to be there before the next step looks for anything in it.
    tour.waitFor("star 3");
}

// Waits until the node exists, then checks that its bounds lie within the visible part of the
// screen.
bool isOnScreen(Tour& tour, const std::string& name) {
    return tour.game().screen.visible().contains(tour.waitFor(name)->contentBounds());
}

void lookRound(Tour& tour) {
    // Battles 1 to 4 are won by now, so "level5" is the newest.
    tour.expect(isOnScreen(tour, "level5"), "the list begins at the newest battle");
    tour.tap("place level2");
    tour.wait(ms(1000));
    tour.expect(isOnScreen(tour, "level2"), "a tap on a place brings its card");

    tour.tap("buttons/right");
    tour.wait(ms(1000));
    tour.expect(isOnScreen(tour, "level7"), "the arrow brings the next cards");

    for (int swipe = 0; swipe < 3; ++swipe) tour.drag({950, 600}, {100, 600});
    tour.game().stage.wheel({SCREEN_CENTRE - Vec2{0, 100}, -30});
    tour.picture("last-battles-whole-map", ms(1500));
    tour.tap("level10");
    // With four battles won, "level10" is still locked, and the tap must not begin a switch of
    // menus.
    tour.expect(!tour.app().menus.isSwitching(), "a locked battle does not start");
}

void leave(Tour& tour) {
    Game& game = tour.game();
    RateMenu::showRateOnClose(game) = true;
    tour.pressBack();
    tour.wait(ms(600));
    // The first press of the back key must bring the rating alone. The second one leads to the
    // question that has "no" and "yes".
    tour.expect(!game.stage.find("no"), "the rating comes before the question");
    tour.pressBack();
    tour.tap("no");
    tour.wait(ms(600));
    tour.expect(!game.device.isQuitting(), "no means no");
    tour.pressBack();
    tour.picture("quit");
    tour.tap("yes");
    tour.waitFor("the game ends", [&] { return game.device.isQuitting(); });
}

}  // namespace

// The order matters: lookRound() relies on the four battles that winSome() wins, and leave() ends
// the game.
void battleList(Tour& tour) {
    tour.start({}, std::string(MENU_COMIX_MAP.name));
    tour.waitFor("level1");
    tour.picture("new-player");
    winSome(tour);
    tour.picture("four-won");
    lookRound(tour);
    leave(tour);
}

}  // namespace ravel::chapters
