// Checks that open windows follow the screen when its shape changes, as on a phone that is
// unfolded.
#include "backstage/FakeServer.h"
#include "backstage/tour/TextChecks.h"
#include "backstage/tour/Tour.h"
#include "backstage/tour/WordedWindows.h"
#include "ui/Sizes.h"

namespace ravel::chapters {
namespace {

/// Opens the window on a screen of another shape, changes back to the present shape, and returns
/// the faults of its texts.
std::string faultsOf(Tour& tour, const WordedWindow& window) {
    Game& game = tour.game();
    const ScreenGeometry presentShape = game.screen;
    game.resize(isPhone(presentShape) ? ScreenGeometry::of(1024, 768)
                                      : ScreenGeometry::of(1600, 720));
    Showing showing{tour, game, window.cases(game).front()};
    const Ref<Node> shown = window.open(showing);
    tour.wait(ms(1050));
    game.resize(presentShape);
    tour.wait(ms(500));
    tour.pictureWithoutTextCheck(window.name);
    std::string faults;
    for (const std::string& fault : textFaults(game, *shown))
        faults.append("\n").append(window.name).append(": " + fault);
    return faults;
}

void unfolded(Tour& tour) {
    tour.useServer();
    tour.server().replies.erase("account");  // shows settings as players see them
    tour.startAtMap();
    std::string faults;
    for (const WordedWindow& window : WordedWindows::all(WordedWindows::Over::Map))
        faults += faultsOf(tour, window);
    tour.expect(faults.empty(), "every window follows the screen's shape" + faults);
}

const TourChapter CHAPTER{"unfolded", unfolded};

}  // namespace
}  // namespace ravel::chapters
