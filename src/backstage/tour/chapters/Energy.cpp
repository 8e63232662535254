// A player without energy wants to restart and to start a battle. He declines the offered refill,
// buys it, or waits until enough energy has come back.
#include "backstage/tour/Tour.h"
#include "battle/GameEngine.h"
#include "model/Costs.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"

namespace ravel::chapters {
namespace {

// Takes one player through a chain of battles in which each step starts from what the step before
// left behind. Energy is brought to exactly 1 by adding the difference, so 5 becomes 1 by adding
// -4. Declining the refill leaves the old battle paused with the clock two hours ahead, and the
// next step restarts from that pause. The last step quits to the map and does the same with the
// start of a battle.
void takeEnergy(Tour& tour) {
    Game& game = tour.game();
    game.observer.dispatchEvent(ADD_ENERGY, 1 - game.data.energy());
}

/// Call this in a battle that has begun.
void askToRestart(Tour& tour) {
    tour.waitFor("timeContriller/Pause");
    tour.tap("timeContriller/Play");
    tour.wait(ms(1000));
    tour.tap("timeContriller/Pause");
    tour.tap("b_restart");
}

void waitForRestart(Tour& tour, const GameEngine& oldBattle) {
    // Compares addresses only, so the old battle is never read after it may have gone. A null
    // battle also meets the condition, which is why the wait for the screen follows.
    tour.waitFor("another battle", [&] { return tour.app().battle() != &oldBattle; });
    tour.waitForScreen();
}

void declineRefill(Tour& tour) {
    Game& game = tour.game();
    const GameEngine& battle = tour.battle();
    takeEnergy(tour);
    askToRestart(tour);
    tour.picture("restart-question");
    tour.tap("yes");
    tour.waitFor("pay");
    tour.picture("refill", ms(1500));
    game.calendar.advance(2 * HOUR);
    tour.wait(ms(3000));
    tour.expect(game.stage.find("pay") != nullptr, "the refill stays open for hours");
    tour.pressBack();
    tour.wait(ms(3000));
    tour.expect(tour.app().battle() == &battle && battle.isPause(),
                "the player is still in the same battle");
    // Two hours have passed on the calendar, yet the energy must still be the 1 that takeEnergy
    // left.
    tour.expect(game.data.energy() == 1, "no energy came back in the battle");
    tour.picture("declined");
}

void restartWithEnergy(Tour& tour) {
    Game& game = tour.game();
    const int gems = game.data.gems(), cost = game.costs.RESTART_LEVEL_ENERGY;
    const GameEngine* battle = &tour.battle();
    tour.tap("b_restart");
    tour.picture("restart-after-hours");
    tour.tap("yes");
    waitForRestart(tour, *battle);
    // The energy must have filled up before the restart took its cost, and unchanged gems show
    // that no refill was bought.
    tour.expect(game.data.energy() == GameData::MAX_ENERGY - cost && game.data.gems() == gems,
                "the energy that came back has paid for the restart");
    for (const char* way : {"ad", "pay"}) {
        // Taken anew in each round, because the restart before it has replaced the battle.
        battle = &tour.battle();
        takeEnergy(tour);
        askToRestart(tour);
        tour.tap("yes");
        tour.tap(way);
        waitForRestart(tour, *battle);
        // The purchase adds just what the restart takes: 1 + cost - cost = 1.
        tour.expect(game.data.energy() == 1,
                    "the player has bought only the energy for the restart");
    }
    // Checked after both rounds, since it doesn't matter here which of the two ways took the gems.
    tour.expect(game.data.gems() < gems, "one of the two restarts was paid for with gems");
}

void goOnAfterWaiting(Tour& tour) {
    Game& game = tour.game();
    for (const char* button : {"timeContriller/Pause", "b_quit", "yes"}) tour.tap(button);
    tour.waitForScreen();
    takeEnergy(tour);
    tour.tap("level2");
    tour.tap("startE");
    tour.waitFor("pay");
    // Advances by the time for one point multiplied by the points a start costs. The start then
    // uses up exactly these, which leaves the 1 checked below.
    game.calendar.advance(game.costs.START_LEVEL_ENERGY * game.costs.TIME_TO_ADD_ENERGY);
    tour.wait(ms(2000));
    tour.picture("refill-on-map");
    // In declineRefill the same step led back to the old battle. Here enough energy has come back
    // meanwhile, so the battle starts.
    tour.pressBack();
    tour.waitForScreen();
    tour.expect(game.data.energy() == 1,
                "the battle starts with the energy that came back on the map");
}

void energy(Tour& tour) {
    tour.startAtMap();
    tour.winRoad(1);
    tour.enterBattle(tour.planWithoutScript("level2"));
    declineRefill(tour);
    restartWithEnergy(tour);
    goOnAfterWaiting(tour);
}

const TourChapter CHAPTER{"energy", energy, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
